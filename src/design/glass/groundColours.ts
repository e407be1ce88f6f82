import { type ParsedColour, laidOver, parse } from '@/design/tokens/contrast';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_GM_DARK, DEV2_GM_LIGHT, DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { STRIPE_LIFT } from './groundShader';

export type GroundColours = {
  page: string;
  /** The opacity of the glows and of the stripe is their strength. */
  glowA: string;
  glowB: string;
  stripe: string;
  /** What the lower part fades into, and how much, from 0 to 1. */
  shade: string;
  fade: number;
};

type Shade = (a: number) => string;

/** What the ground takes from the look of the trivia games. */
export type TriviaInks = Omit<GroundColours, 'glowA' | 'glowB' | 'stripe'> & {
  light: boolean;
  glow: string;
  glow2: string;
  w: Shade;
};

export function triviaGround({ light, page, glow, glow2, w, shade, fade }: TriviaInks): GroundColours {
  return { page, glowA: glow, glowB: glow2, stripe: w(light ? 0.035 : 0.045), shade, fade };
}

/** What the ground takes from the look of the couple games. */
export type CoupleGameInks = { dark: boolean; page: string; acc: string; over: Shade };

export function gmGround(game: CoupleGameInks, { violetA }: Pick<Dev2Palette, 'violetA'>): GroundColours {
  return {
    page: game.page,
    glowA: rgba(game.acc, game.dark ? 0.3 : 0.14),
    glowB: violetA(game.dark ? 0.22 : 0.07),
    stripe: game.over(game.dark ? 0.04 : 0.03),
    shade: shadeOf(game.dark),
    fade: 0,
  };
}

export function lobbyGround({ theme, page, deepA, violetA, over }: Dev2Palette): GroundColours {
  const isDark = theme === 'dark';
  return {
    page,
    glowA: deepA(isDark ? 0.42 : 0.14),
    glowB: violetA(isDark ? 0.2 : 0.07),
    stripe: over(isDark ? 0.035 : 0.03),
    shade: shadeOf(isDark),
    fade: 0,
  };
}

function shadeOf(isDark: boolean) {
  return isDark ? DEV2_GM_DARK.shadow : DEV2_GM_LIGHT.overlay;
}

/** How a pane over a moving ground looks. What it shares with `SkinLook` means the same. */
export type GlassLook = {
  /** How much of the ground's shade lies behind the pane, from 0 to 1. */
  deepen: number;
  tint: string;
  tintTop: number;
  tintBottom: number;
  edgeHigh: number;
  edgeLow: number;
  sheen: number;
  line: string;
  /** The sigma of the blur, and how far the noise bends the ground, in dp. */
  blur: number;
  warp: number;
  grain: number;
};

/** In the light look the tint is always the same. */
export function glassLook(light: boolean, tintTop = 0.1): GlassLook {
  const same = { tint: DEV2_TRIVIA.ink, blur: 5, warp: 30, grain: 0.03 };
  if (light) {
    return {
      ...same,
      deepen: 0,
      tintTop: 0.5,
      tintBottom: 0.28,
      edgeHigh: 0.95,
      edgeLow: 0.45,
      sheen: 0.35,
      line: rgba(DEV2_GM_LIGHT.overlay, 0.1),
    };
  }
  return {
    ...same,
    deepen: 0.34,
    tintTop,
    tintBottom: 0.04,
    edgeHigh: 0.65,
    edgeLow: 0.12,
    sheen: 0.12,
    line: rgba(DEV2_TRIVIA.shade, 0.22),
  };
}

/** The plainest and the brightest ground as seen through a pane, each at the pane's top and at its bottom. */
export function glassGrounds(colours: GroundColours, look: GlassLook): ParsedColour[] {
  const { page, glowA, glowB, stripe, shade } = colours;
  const plain = parse(page);
  const lifted = rgba(stripe, Math.min(1, parse(stripe).a * STRIPE_LIFT));
  const bright = [glowA, glowB, lifted].reduce((under, over) => laidOver(parse(over), under), plain);
  return [plain, bright].flatMap((ground) => {
    const sunk = laidOver(parse(rgba(shade, look.deepen)), ground);
    return [look.tintTop, look.tintBottom].map((strength) => laidOver(parse(rgba(look.tint, strength)), sunk));
  });
}
