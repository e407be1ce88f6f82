import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { AYO_MAP } from '../src/games/kit/pieces/ayoMap';
import { DIE_THROW_COLS, DIE_THROW_FRAMES, DIE_THROW_ROWS } from '../src/games/kit/pieces/dieFrames';
import { type Frame, painted, withPainter } from './painter';

// Paints the pieces of the games. Run it by hand after a change: npx tsx tools/gamePieces.ts [die] [board] [bottle] [seed]
// All stand in the same light, from the upper left.

const SOURCES = join(__dirname, 'gamePieces');
const TARGET = join(__dirname, '../assets/images/games/3d');

/** Phones refuse textures beyond 4096 pixels: a sheet is 2880 by 2560. */
const FRAME = 320;
const REST = 512;
/** What flies is drawn less finely, which nobody sees, and weighs a quarter less. What lies has pictures of its own. */
const FLYING = { quality: 0.75, shades: 64 };
const BOTTLE = 400;
const SEED = 96;

/** The frames of a throw at which the die first hits the table, and from which it lies still. */
const HIT = 35;
const STILL = 67;

/** A turn as GLSL holds it, column by column. */
type Turn = number[];

function about(x: number, y: number, z: number, angle: number): Turn {
  const length = Math.hypot(x, y, z);
  const [a, b, c] = [x / length, y / length, z / length];
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const rest = 1 - cos;
  return [
    [cos + a * a * rest, b * a * rest + c * sin, c * a * rest - b * sin],
    [a * b * rest - c * sin, cos + b * b * rest, c * b * rest + a * sin],
    [a * c * rest + b * sin, b * c * rest - a * sin, cos + c * c * rest],
  ].flat();
}

/** First `second`, then `first`. */
function after(first: Turn, second: Turn): Turn {
  const at = (turn: Turn, row: number, column: number) => turn[column * 3 + row] ?? 0;
  return Array.from({ length: 9 }, (_, index) => {
    const [row, column] = [index % 3, Math.floor(index / 3)];
    return [0, 1, 2].reduce((sum, k) => sum + at(first, row, k) * at(second, k, column), 0);
  });
}

const QUARTER = Math.PI / 2;
/** Brings each face up. The six throws end at different angles. */
const lying = [
  about(1, 0, 0, 0),
  about(0, 0, 1, QUARTER),
  about(1, 0, 0, -QUARTER),
  about(1, 0, 0, QUARTER),
  about(0, 0, 1, -QUARTER),
  about(1, 0, 0, Math.PI),
].map((up, index) => after(about(0, 1, 0, [0.42, -0.3, 0.62, -0.52, 0.24, -0.66][index] ?? 0), up));

/** The highest that a die is thrown, in half sides, and at which frame. Any higher, and the window would cut it. */
const TOP = 4.2;
const TOP_AT = 15;

/** Planned from its end, so the die always lies on its face: it flies up and down, hits, hops ever lower and rolls on. */
function pose(frame: number) {
  const left = Math.max(0, STILL - frame) / (STILL - HIT); // 1 at the hit, 0 where it lies still
  const flying = Math.max(0, HIT - frame) / HIT;
  let height = frame < HIT ? TOP * (1 - ((frame - TOP_AT) / (HIT - TOP_AT)) ** 2) : 0;
  for (const [from, length, top] of [
    [HIT, 15, 0.95],
    [HIT + 15, 9, 0.3],
    [HIT + 24, 5, 0.08],
  ] as const) {
    const part = (frame - from) / length;
    if (part > 0 && part < 1) height = 4 * top * part * (1 - part);
  }
  const away = frame < HIT ? 1 : left ** 2; // any farther, and the first of three would leave a small phone's screen
  return {
    away, // to the left of its place, in half sides
    near: 2.35 * flying - 0.35 * away, // to the viewer, whose hand throws it
    turn: (frame < HIT ? 1 + 1.35 * flying : left ** 2) * 2 * Math.PI,
    height, // above what its lowest corner needs
  };
}

/** What the scene of a die needs for one moment of a throw that ends on this face. */
function moment(face: number, frame: number): Frame['values'] {
  const { away, near, turn, height } = pose(frame);
  const turned = after(about(0.3, 0, 1, turn), lying[face - 1] ?? []);
  const corner = [1, 4, 7].reduce((sum, index) => sum + Math.abs(turned[index] ?? 0), 0); // rounded by 0.24
  const place = [-away, 0.76 * corner + 0.24 - 1 + height, near];
  return { turn: turned, place, there: Math.min(1, (frame + 1) / 6) };
}

const shaderOf = (name: string) => readFile(join(SOURCES, `${name}.glsl`), 'utf8');

type Picture = Omit<Parameters<typeof painted>[1], 'quality'> & { quality?: number };

async function save(page: Page, name: string, picture: Picture) {
  const bytes = await painted(page, { quality: 0.85, ...picture });
  await writeFile(join(TARGET, `${name}.webp`), bytes);
  console.log(`${name} ${Math.round(bytes.length / 1000)} kB`);
}

async function saveWhole(page: Page, file: string, scene: string, width: number, height: number, values = {}) {
  const frames: Frame[] = [{ corner: [0, 0], size: [width, height], values }];
  await save(page, file, { shader: await shaderOf(scene), width, height, frames });
}

async function saveDie(page: Page, face: number) {
  const frames = Array.from({ length: DIE_THROW_FRAMES }, (_, index): Frame => {
    const [column, row] = [index % DIE_THROW_COLS, Math.floor(index / DIE_THROW_COLS)];
    return {
      corner: [column * FRAME, (DIE_THROW_ROWS - 1 - row) * FRAME],
      size: [FRAME, FRAME],
      values: { ...moment(face, index), shades: FLYING.shades },
    };
  });
  await save(page, `die-throw-${face}`, {
    shader: await shaderOf('die'),
    width: FRAME * DIE_THROW_COLS,
    height: FRAME * DIE_THROW_ROWS,
    quality: FLYING.quality,
    frames,
  });
  await saveWhole(page, `die-rest-${face}`, 'die', REST, REST, { ...moment(face, DIE_THROW_FRAMES - 1), shades: 255 });
}

const pieces: Record<string, (page: Page) => Promise<void>> = {
  async die(page) {
    for (let face = 1; face <= 6; face++) await saveDie(page, face);
  },
  async board(page) {
    const { image, board, left, right, storeTop, storeBottom } = AYO_MAP;
    await saveWhole(page, 'ayo-board', 'board', image.width, image.height, {
      board: [board.left, board.top, board.right, board.bottom],
      pits: [...left, ...right].flatMap(({ x, y, rx, ry }) => [x, y, rx, ry]),
      stores: [storeTop, storeBottom].flatMap(({ x, y, w, h }) => [x, y, w, h]),
    });
  },
  bottle: (page) => saveWhole(page, 'bottle', 'bottle', BOTTLE, BOTTLE),
  async seed(page) {
    for (let seed = 0; seed < 8; seed++) await saveWhole(page, `ayo-seed-${seed + 1}`, 'seed', SEED, SEED, { seed });
  },
};

async function main() {
  const asked = process.argv.slice(2);
  await withPainter(async (page) => {
    for (const name of asked.length > 0 ? asked : Object.keys(pieces)) await pieces[name]?.(page);
  });
}

void main();
