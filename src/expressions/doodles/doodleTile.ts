import { doodleDrift } from '@/design/tokens/grounds';
import { seededRandom } from '@/seededRandom';
import { GLYPHS, type Glyph } from './glyphs';

const { tile: SIDE, cell: CELL, glyph: BOX } = doodleDrift;
const COLUMNS = Math.floor(SIDE / CELL);

/** In dp. */
const JITTER = 3.5;
/** In degrees, either way. */
const TILT = 22;
/** The share of its box that a drawing fills. */
const FILL = 0.92;
/** How far dots stay from the middle of a drawing, and from one another. */
const DOT_CLEAR = 18.5;
const DOT_GAP = 10;
/** Dots lie on a lattice of this width. */
const STEP = 3;

/** The scale goes for the drawing's own box of 24 by 24, around its middle. */
export type PlacedGlyph = Glyph & { x: number; y: number; rotate: number; scale: number };
export type Dot = { x: number; y: number; r: number };

type Draw = () => number;

const rounded = (value: number, digits: number) => Number(value.toFixed(digits));
const between = (draw: Draw, reach: number) => (2 * draw() - 1) * reach;

/**
 * A square of drawings with dots in the gaps, whose opposite edges meet. It looks the same behind every chat, so the
 * numbers are drawn in a fixed order.
 */
export function layoutTile(seed = 17112026): { glyphs: PlacedGlyph[]; dots: Dot[] } {
  const draw = seededRandom(seed);
  const glyphs = placeGlyphs(draw);
  return { glyphs, dots: scatterDots(draw, glyphs) };
}

function placeGlyphs(draw: Draw): PlacedGlyph[] {
  const scale = rounded((FILL * BOX) / 24, 3);
  return glyphOrder(draw, COLUMNS ** 2).map((glyph, at) => {
    const [column, row] = [at % COLUMNS, Math.floor(at / COLUMNS)];
    const shift = row % 2 === 0 ? 0 : CELL / 2;
    const x = rounded(((column + 0.5) * CELL + shift + between(draw, JITTER)) % SIDE, 2);
    const y = rounded((row + 0.5) * CELL + between(draw, JITTER), 2);
    return { ...glyph, x, y, rotate: rounded(between(draw, TILT), 1), scale };
  });
}

/** All drawings in a random order, and then all again, so that none comes much more often. */
function glyphOrder(draw: Draw, count: number): Glyph[] {
  const order: Glyph[] = [];
  while (order.length < count) {
    const [first, ...rest] = shuffled(GLYPHS, draw);
    if (first) order.push(...(first === order.at(-1) ? [...rest, first] : [first, ...rest]));
  }
  return order.slice(0, count);
}

function shuffled<Item>(items: readonly Item[], draw: Draw): Item[] {
  const order = [...items];
  for (let at = order.length - 1; at > 0; at--) {
    const other = Math.floor(draw() * (at + 1));
    [order[at], order[other]] = [order[other] as Item, order[at] as Item];
  }
  return order;
}

function scatterDots(draw: Draw, glyphs: readonly PlacedGlyph[]): Dot[] {
  const count = SIDE / STEP;
  const isTaken = new Uint8Array(count ** 2);
  const placeOf = (column: number, row: number) => ((row + count) % count) * count + ((column + count) % count);

  /** Keeps dots from coming closer than this. */
  function take(x: number, y: number, reach: number) {
    for (let row = Math.ceil((y - reach) / STEP); row * STEP < y + reach; row++) {
      for (let column = Math.ceil((x - reach) / STEP); column * STEP < x + reach; column++) {
        if (Math.hypot(column * STEP - x, row * STEP - y) < reach) isTaken[placeOf(column, row)] = 1;
      }
    }
  }

  for (const { x, y } of glyphs) take(x, y, DOT_CLEAR);
  const dots: Dot[] = [];
  for (const place of shuffled([...isTaken.keys()], draw)) {
    if (isTaken[place]) continue;
    const [x, y] = [(place % count) * STEP, Math.floor(place / count) * STEP];
    take(x, y, DOT_GAP);
    dots.push({ x, y, r: draw() < 0.25 ? rounded(1.8 + draw(), 2) : 0.6 });
  }
  return dots;
}

/** Where copies of the tile begin that cover a view, with those whose drawings only reach into it. */
export function tileOrigins(width: number, height: number): [x: number, y: number][] {
  if (width <= 0 || height <= 0) return [];
  const starts = (length: number) => Array.from({ length: Math.ceil(length / SIDE) + 2 }, (_, n) => (n - 1) * SIDE);
  return starts(height).flatMap((y) => starts(width).map((x): [number, number] => [x, y]));
}
