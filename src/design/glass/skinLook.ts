import { DEV2_GM_DARK, DEV2_GM_LIGHT, DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { type ParsedColour, laidOver, parse } from '@/design/tokens/contrast';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { rgba } from '@/design/tokens/dev2Shades';

export type GlassBody = 'card' | 'bar' | 'sheet';

/** How a piece of glass looks. Strengths are opacities from 0 to 1. */
export type SkinLook = {
  /** The glass itself, a colour with its opacity. */
  body: string;
  /** The light on the glass, on its bevel and on its inner edge. */
  tint: string;
  tintTop: number;
  tintBottom: number;
  /** How far the noise lifts or lowers the light. */
  frost: number;
  /** Waves of the noise per dp. */
  grain: number;
  /** The inner edge, where the light is full and where it is gone. */
  edgeHigh: number;
  edgeLow: number;
  /** The bevel just inside the outline. */
  sheen: number;
  /** The hairline just inside the outline, a colour with its opacity. */
  line: string;
};

/** Without a blur under it, glass needs more body for words to stand on it. */
const bodies = {
  card: { light: 0.5, dark: 0.4, unblurred: 0 },
  bar: { light: 0.6, dark: 0.55, unblurred: 0.15 },
  sheet: { light: 0.82, dark: 0.82, unblurred: 0.12 },
};

export function skinLook(p: Dev2Palette, body: GlassBody = 'card', blurred = true, colour?: string): SkinLook {
  const isLight = p.theme === 'light';
  const alphas = bodies[body];
  const opacity = alphas[isLight ? 'light' : 'dark'] + (blurred ? 0 : alphas.unblurred);
  const same = { tint: DEV2_TRIVIA.ink, grain: 0.03 };
  if (isLight) {
    return {
      ...same,
      body: rgba(colour ?? DEV2_TRIVIA.ink, opacity),
      tintTop: 0.3,
      tintBottom: 0.08,
      frost: 0.05,
      edgeHigh: 0.95,
      edgeLow: 0.4,
      sheen: 0.3,
      line: rgba(DEV2_GM_LIGHT.overlay, 0.09),
    };
  }
  return {
    ...same,
    body: rgba(colour ?? p.page, opacity),
    tintTop: 0.09,
    tintBottom: 0.02,
    frost: 0.035,
    edgeHigh: 0.6,
    edgeLow: 0.1,
    sheen: 0.1,
    line: rgba(DEV2_GM_DARK.shadow, 0.22),
  };
}

/** For glass inside an outline of another kind. */
export function withoutEdge(look: SkinLook): SkinLook {
  return { ...look, edgeHigh: 0, edgeLow: 0, sheen: 0, line: rgba(look.tint, 0) };
}

/** For glass over a ground that nothing shines through: its light and its edge alone. */
export function withoutBody(look: SkinLook): SkinLook {
  return { ...look, body: rgba(look.tint, 0) };
}

/** The shadow that glass drops, for `boxShadow`. */
export function glassDrop({ theme }: Dev2Palette): string {
  return theme === 'light'
    ? `0px 12px 28px ${rgba(DEV2_GM_LIGHT.overlay, 0.1)}`
    : `0px 20px 40px ${rgba(DEV2_GM_DARK.shadow, 0.25)}`;
}

/** What a skin looks like over a plain ground: where its light is weakest, and where it is strongest. */
export function skinOver(background: string | ParsedColour, look: SkinLook): [ParsedColour, ParsedColour] {
  const body = laidOver(parse(look.body), typeof background === 'string' ? parse(background) : background);
  const lit = (strength: number) => laidOver(parse(rgba(look.tint, Math.min(1, strength))), body);
  return [lit(look.tintBottom), lit(look.tintTop + look.frost)];
}
