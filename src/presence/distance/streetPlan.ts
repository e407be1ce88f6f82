import { polylineLength, polylinePath, type Point } from '@/design/motion/paths';
import { seededRandom } from '@/seededRandom';

/** A line along the streets to the centre, and how long it is. */
type Streak = { d: string; length: number };

export type StreetGrid = {
  /** How far the streets are turned, in degrees. */
  angle: number;
  /** All buildings as one path, around the field's centre and before the turn. */
  blocks: string;
  /** On the field as it shows. */
  streaks: Streak[];
  /** Where the long streets lie, from top to bottom, around the centre and before the turn. One runs through it. */
  rows: number[];
};

type Draw = () => number;

/** Numbers from 0 to 1, in an order that the text decides. */
export function seeded(text: string): Draw {
  let hash = 1779033703 ^ text.length;
  for (let i = 0; i < text.length; i++) {
    hash = Math.imul(hash ^ text.charCodeAt(i), 3432918353);
    hash = (hash << 13) | (hash >>> 19);
  }
  return seededRandom(hash);
}

/**
 * A street plan for the eye, of no real place: the same for the same seed and size. Its numbers are drawn in a fixed
 * order, so a draw more or less anywhere makes another town of it.
 */
export function streetGrid(seed: string | null | undefined, width: number, height: number, count = 5): StreetGrid {
  const draw = seeded(seed || 'velmora');
  const angle = -(18 + 14 * draw());
  const reach = Math.hypot(width, height) / 2 + 24;
  const rows = streets(draw, reach, 15, 9);
  const columns = streets(draw, reach, 52, 34);
  const blocks = blocksBetween(draw, rows, columns);
  const streaks = streaksIn(draw, { rows, columns, width, height, count, toField: turned(angle, width, height) });
  return { angle, blocks, streaks, rows };
}

/** From the plan to the field. */
function turned(angle: number, width: number, height: number): (point: Point) => Point {
  const cos = Math.cos((angle * Math.PI) / 180);
  const sin = Math.sin((angle * Math.PI) / 180);
  return ({ x, y }) => ({ x: width / 2 + x * cos - y * sin, y: height / 2 + x * sin + y * cos });
}

function streets(draw: Draw, reach: number, least: number, spread: number): number[] {
  const found = [0];
  for (let at = 0; at < reach;) found.push((at += least + spread * draw()));
  for (let at = 0; at > -reach;) found.unshift((at -= least + spread * draw()));
  return found;
}

/** Half of a street and of a gap between two buildings. */
const CURB = 1.6;
const GAP = 0.8;

const pairs = (all: readonly number[]) => all.slice(1).map((to, i) => [all[i] ?? to, to] as const);

function blocksBetween(draw: Draw, rows: readonly number[], columns: readonly number[]): string {
  let path = '';
  for (const [above, below] of pairs(rows)) {
    const [top, bottom] = [above + CURB, below - CURB];
    const hasAlley = draw() < 0.22 && bottom - top > 14;
    const alley = hasAlley ? top + (bottom - top) * (0.4 + 0.2 * draw()) : null;
    const floors =
      alley === null ? [[top, bottom] as const] : [[top, alley - GAP] as const, [alley + GAP, bottom] as const];
    for (const [before, after] of pairs(columns)) {
      const [left, right] = [before + CURB, after - CURB];
      for (const [from, to] of pairs(cutsIn(draw, left, right))) {
        const x0 = from === left ? from : from + GAP;
        const x1 = to === right ? to : to - GAP;
        for (const [y0, y1] of floors) path += building(x0, x1, y0, y1);
      }
    }
  }
  return path;
}

function cutsIn(draw: Draw, left: number, right: number): number[] {
  const count = Math.floor(3 * draw());
  const inner = Array.from(
    { length: count },
    (_, i) => left + ((right - left) * (i + 1)) / (count + 1) + (draw() - 0.5) * 8,
  );
  return [left, ...inner, right];
}

function building(x0: number, x1: number, y0: number, y1: number): string {
  if (x1 - x0 < 2 || y1 - y0 < 2) return '';
  return `M${tenth(x0)} ${tenth(y0)}H${tenth(x1)}V${tenth(y1)}H${tenth(x0)}Z`;
}

const tenth = (n: number) => Math.round(n * 10) / 10;

type Town = {
  rows: readonly number[];
  columns: readonly number[];
  width: number;
  height: number;
  count: number;
  toField: (point: Point) => Point;
};

function streaksIn(draw: Draw, { rows, columns, width, height, count, toField }: Town): Streak[] {
  const found = new Map<string, Streak>();
  for (let left = count * 12; left > 0 && found.size < count; left--) {
    const way = wayIn(draw, Math.min(width, height) / 2, rows, columns)?.map(toField);
    const start = way?.[0];
    if (!way || !start) continue;
    const isInside = start.x >= -4 && start.x <= width + 4 && start.y >= -4 && start.y <= height + 4;
    const streak = streakAlong(way);
    if (isInside && !found.has(streak.d)) found.set(streak.d, streak);
  }
  return [...found.values()];
}

const streakAlong = (way: readonly Point[]): Streak => ({ d: polylinePath(way), length: polylineLength(way) });

/** A way along one street, or along two, to the centre; null where the draw has met none. */
function wayIn(draw: Draw, half: number, rows: readonly number[], columns: readonly number[]): Point[] | null {
  const kind = draw();
  const sign = draw() < 0.5 ? -1 : 1;
  const length = half * (0.75 + 0.55 * draw());
  const centre = { x: 0, y: 0 };
  const pick = (all: readonly number[], least: number, most: number) => {
    const near = all.filter((at) => Math.abs(at) >= least && Math.abs(at) <= most);
    return near.length > 0 ? near[Math.floor(draw() * near.length)] : undefined;
  };
  if (kind < 0.4) {
    const y = pick(rows, 18, 0.6 * length);
    return y === undefined ? null : [{ x: sign * (length - Math.abs(y)), y }, { x: 0, y }, centre];
  }
  if (kind < 0.8) {
    const x = pick(columns, 40, 0.7 * length);
    return x === undefined ? null : [{ x, y: sign * (length - Math.abs(x)) }, { x, y: 0 }, centre];
  }
  return kind < 0.9 ? [{ x: sign * length, y: 0 }, centre] : [{ x: 0, y: sign * 0.7 * length }, centre];
}

/** The way from a point of the field to its centre: to the nearest street, along it, then along the centre's. */
export function streakFrom(
  { angle, rows }: Pick<StreetGrid, 'angle' | 'rows'>,
  point: Point,
  width: number,
  height: number,
): Streak | null {
  const fromCentre = { x: point.x - width / 2, y: point.y - height / 2 };
  const { x, y } = turned(-angle, 0, 0)(fromCentre);
  if (Math.hypot(x, y) < 8) return null;
  const row = rows.reduce((nearest, at) => (Math.abs(at - y) < Math.abs(nearest - y) ? at : nearest), 0);
  const way = [{ x, y }];
  if (Math.abs(row - y) > 0.5) way.push({ x, y: row });
  if (row !== 0 && Math.abs(x) > 0.5) way.push({ x: 0, y: row });
  way.push({ x: 0, y: 0 });
  return streakAlong(way.map(turned(angle, width, height)));
}
