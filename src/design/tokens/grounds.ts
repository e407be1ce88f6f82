import { type AccentKey, accents } from './accents';

/** A chat's ground: a tile of thin icons in the accent, faint enough for small text to stand on it. */
export const doodle = { tile: 196, light: { opacity: 0.08, stroke: 1 }, dark: { opacity: 0.1, stroke: 1 } };

/** The dense tile behind every chat. Its colour moves through the shades of the accent and back. Sizes are in dp. */
export const doodleDrift = {
  /** Side of the repeating square. */
  tile: 288,
  /** Side of the grid cell each glyph sits in. */
  cell: 36,
  /** Side of the box a glyph is drawn in. */
  glyph: 30,
  stroke: 1.25,
  /** Opacity of the moving colour on a line, over the page. */
  strength: { light: 0.16, dark: 0.16 },
  /** Period of one full pass through the shades. */
  cycleMs: 360000,
  /** Interval between colour updates. */
  stepMs: 500,
  /** Distance between the gradient's two ends, as a fraction of the period. */
  span: 0.18,
};

/** A dark ground on which the accent and its two neighbours fade into one another. */
export const aura = {
  /** The greatest opacity of a hue over the page. */
  strength: 0.46,
  /** From one hue to the next, in ms. */
  shiftMs: 10000,
};

export const neighbours: Record<AccentKey, [AccentKey, AccentKey]> = {
  plum: ['violet', 'garnet'],
  violet: ['plum', 'ocean'],
  garnet: ['plum', 'terracotta'],
  terracotta: ['garnet', 'marigold'],
  marigold: ['terracotta', 'sage'],
  sage: ['teal', 'marigold'],
  teal: ['sage', 'ocean'],
  ocean: ['teal', 'violet'],
  slate: ['ocean', 'violet'],
};

export function accentNeighbours(accent: AccentKey): [AccentKey, AccentKey] {
  return neighbours[accent];
}

export function auraHues(accent: AccentKey): [string, string, string] {
  const [first, second] = neighbours[accent];
  return [accents[accent].light.base, accents[first].light.base, accents[second].light.base];
}

/** The controls of a call, in dp, on the dark page's colour at the least opacity that keeps them readable. */
export const callPanel = { opacity: 0.7, tile: 56, end: 72 };
