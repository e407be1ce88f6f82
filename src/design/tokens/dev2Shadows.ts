/*
 * Writes shadows as `boxShadow` texts, computed from the palette on each call, so a new theme or
 * accent needs a new call. `drop` formats one shadow, `inset` puts a keyword before it and `both`
 * joins two with a comma. These helpers are constants set below the table, which works because the
 * entries only use them when called.
 */
import { alpha } from './colourMaths';
import type { Dev2Palette } from './dev2Palette';
import { darkRgba } from './dev2Shades';

/** Texts for the style `boxShadow`. */
export const shadow = {
  /** Around what is as white as the page under it. */
  edge: (p: Dev2Palette) => (p.theme === 'light' && !p.room ? drop([0, 0, 0, 1], p.hair.base) : undefined),
  buttonLift: (p: Dev2Palette) => drop([0, 2, 6], shade(p, 0.18)),
  well: (p: Dev2Palette) => inset([0, 1, 2], shade(p, 0.35)),
  accentLift: (p: Dev2Palette) => drop([0, 8, 20], p.deepA(0.35)),
  /** For fills in the accent, whose upper edge catches light in both themes. */
  picked: (p: Dev2Palette) => both(drop([0, 4, 12], p.accentA(0.3)), inset([0, 1, 0], alpha('#FFFFFF', 0.35))),
  hero: (p: Dev2Palette) => both(inset([0, 1, 0], p.over(0.07)), drop([0, 12, 30], p.deepA(0.22))),
  float: (p: Dev2Palette) => drop([0, 10, 30], shade(p, 0.4)),
  // The negative offset casts it upwards.
  sheet: (p: Dev2Palette) => drop([0, -14, 40], shade(p, 0.5)),
  sheetAccent: (p: Dev2Palette) => drop([0, -10, 40], p.deepA(0.25)),
  focus: (p: Dev2Palette) => drop([0, 0, 0, 4], p.accentA(0.14)),
  halo: (p: Dev2Palette) => drop([0, 0, 0, 8], p.accentA(0.14)),
  orb: (p: Dev2Palette) => both(drop([0, 0, 0, 5], p.accentA(0.14)), drop([0, 8, 20], p.deepA(0.45))),
  decline: (p: Dev2Palette) => drop([0, 8, 24], alpha(p.danger, 0.4)),
  answer: (p: Dev2Palette) => drop([0, 8, 24], alpha(p.answer, 0.4)),
  thumb: (p: Dev2Palette) => drop([0, 1, 3], shade(p, 0.3)),
};

/** Across, down, blur and spread. */
type Lengths = [x: number, y: number, blur: number, spread?: number];

/**
 * A zero gets no unit and an omitted spread is left out: [0, 2, 6] gives `0 2px 6px` and then the
 * colour.
 */
const drop = (lengths: Lengths, colour: string) =>
  [...lengths.map((length) => (length ? `${length}px` : '0')), colour].join(' ');
const inset = (lengths: Lengths, colour: string) => `inset ${drop(lengths, colour)}`;
const both = (one: string, other: string) => `${one}, ${other}`;
/**
 * The black counts only in the dark theme. In the light one the 0.5 of `sheet` becomes the text
 * colour at 0.13, while the 0.4 of `float` is not above the limit and takes the glow.
 */
const shade = (p: Dev2Palette, a: number) => darkRgba(p.theme, '#000000', a);
