/*
 * Turns the tile's drawings and dots into outlines, each a path with the matrix that puts it in
 * place. The first call does the work and later ones get the same array, so callers must not
 * change it.
 */
import type { Outline } from '@/platform/pictures/gradientLines.types';
import { layoutTile, type PlacedGlyph } from './doodleTile';
import { circle } from './glyphs';

let held: Outline[] | null = null;

/** All lines of the tile. They are laid out once. */
export function tileOutlines(): Outline[] {
  if (held) return held;
  const { glyphs, dots } = layoutTile();
  held = [...glyphs.map(outlineOf), ...dots.map(({ x, y, r }) => ({ d: circle(x, y, r), at: STAYS }))];
  return held;
}

/**
 * The matrix that changes nothing, as a dot's path already has its place in the tile.
 */
const STAYS = [1, 0, 0, 1, 0, 0] as const;

/**
 * Turns and scales around the middle of the box, then shifts that middle to `x`, `y`. Without a
 * turn, at scale 1.15, an `x` of 100 gives a shift of 100 - 12 * 1.15 = 86.2.
 */
function outlineOf({ d, x, y, rotate, scale }: PlacedGlyph): Outline {
  const turn = (rotate * Math.PI) / 180;
  const [cos, sin] = [Math.cos(turn) * scale, Math.sin(turn) * scale];
  const middle = 12;
  return { d, at: [cos, sin, -sin, cos, x - middle * (cos - sin), y - middle * (sin + cos)] };
}
