/*
 * Writes the grounds of the design as CSS gradient texts. Most entries of `gradient` take a
 * palette and pick its colours or its shades by opacity; the small helpers at the end join these
 * into text. The helpers are constants declared after the table, which works because they are
 * called only when a ground is asked for. An entry computed while the module loads would throw.
 */
import { alpha } from './colourMaths';
import { DEV2_BASE } from './dev2Colours';
import type { Dev2Palette } from './dev2Palette';

type Ground = (p: Dev2Palette) => string;

// These two lie over pictures, so they are dark in every palette.
const photoScrim: Ground = () => {
  const { pageDeep } = DEV2_BASE.dark;
  return linear('to bottom', alpha(pageDeep, 0.5), `${alpha(pageDeep, 0.72)} 45%`, alpha(pageDeep, 0.94));
};
const tileFoot: Ground = () => linear('to top', alpha(DEV2_BASE.dark.page, 0.95), clear(DEV2_BASE.dark.page));

/** Grounds as CSS texts. `backgroundImage` of the platform makes a style of them. */
export const gradient = {
  // In CSS the first layer lies on top, so the deep accent glow covers the violet one. Both run
  // out to nothing and leave the page visible.
  headerAura: (p: Dev2Palette) =>
    layers(
      radial('110% 80%', '85% 0%', p.deepA(0.45), `${clear(p.page)} 60%`),
      radial('80% 60%', '0% 20%', p.violetA(0.18), `${clear(p.page)} 60%`),
    ),
  screenAmbient: (p: Dev2Palette) =>
    layers(
      radial('110% 60%', '85% 0%', p.deepA(0.5), `${clear(p.page)} 70%`),
      radial('80% 50%', '0% 25%', p.violetA(0.2), `${clear(p.page)} 70%`),
    ),
  // These stops come from the theme alone, so the ground is the same in every accent.
  homeHeader: ({ homeHeader: [inner, middle, outer] }: Dev2Palette) =>
    radial('120% 70%', '50% 30%', `${inner} 0%`, `${middle} 45%`, `${outer} 80%`),
  roomAura: (p: Dev2Palette) => radial('100% 80%', '50% 0%', p.accentA(0.32), `${clear(p.page)} 65%`),
  roomGround: (p: Dev2Palette) => radial('100% 50%', '50% 0%', p.accentA(0.28), `${clear(p.page)} 65%`),
  // Runs out into `raised` rather than `page`, unlike the auras above.
  wash: (p: Dev2Palette, a = 0.45) => radial('90% 120%', '100% 0%', p.deepA(a), `${clear(p.raised)} 60%`),
  hero: ({ hero: [first, middle, last] }: Dev2Palette) =>
    linear('160deg', `${first} 0%`, `${middle} 55%`, `${last} 100%`),
  glow: (p: Dev2Palette, a = 0.28) => radial('circle', '50% 50%', p.accentA(a), `${p.accentA(0)} 70%`),
  // `bright` changes only the top stop; in accents other than plum and garnet `light` and
  // `lightest` are equal, so it changes nothing there.
  button: ({ accent }: Dev2Palette, bright = false) =>
    linear('180deg', bright ? accent.lightest : accent.light, accent.base),
  checkinTile: (p: Dev2Palette) =>
    radial('100% 100%', '100% 0%', p.accentA(0.55), `${p.deepA(0.25)} 50%`, `${p.accent.wash} 100%`),
  momentCanvas: (p: Dev2Palette) =>
    layers(
      radial('90% 60%', '85% 8%', p.accentA(0.6), `${p.deepA(0.3)} 45%`, `${p.deepA(0)} 75%`),
      radial('80% 50%', '0% 70%', p.violetA(0.38), `${p.violetA(0)} 70%`),
    ),
  photoScrim,
  /** Content that goes under the page's foot; `at` is where the page has covered it. */
  fade: (p: Dev2Palette, at = 40) => linear('to bottom', clear(p.page), `${p.page} ${at}%`),
  tileFoot,
  /** To be repeated on squares of `STRIPE_TILE`. */
  stripes: ({ stripes: [one, two] }: Pick<Dev2Palette, 'stripes'>) =>
    linear('135deg', `${one} 25%`, `${two} 25%`, `${two} 50%`, `${one} 50%`, `${one} 75%`, `${two} 75%`),
  progress: ({ accent }: Dev2Palette) => linear('90deg', accent.deep, accent.base),
};

/**
 * Keeps the channels and drops only the opacity: `#171217` becomes `rgba(23,18,23,0)`.
 */
const clear = (colour: string) => alpha(colour, 0);
/**
 * Stops keep their order. Two colours at the same percentage, as in `stripes`, meet in a hard
 * edge.
 */
const linear = (direction: string, ...stops: string[]) => `linear-gradient(${[direction, ...stops].join(', ')})`;
const radial = (size: string, centre: string, ...stops: string[]) =>
  `radial-gradient(${[`${size} at ${centre}`, ...stops].join(', ')})`;
const layers = (...gradients: string[]) => gradients.join(', ');
