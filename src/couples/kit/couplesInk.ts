import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_COUPLES, DEV2_COUPLES_ALL, DEV2_COUPLES_LIGHT } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';

/** What the couple's room draws with beside its palette. */
export type CouplesInk = {
  light: boolean;
  /** The user's own hexagon. */
  meTone: { bg: string; fg: string };
  meStripes: readonly [string, string];
  /** What destroys or fails. */
  leave: string;
  leaveRule: string;
  /** Small green marks. */
  verified: string;
  /** The knob of a toggle that is on. */
  toggleKnob: string;
  kicker: string;
  /** Words that can be pressed. */
  word: string;
  /** How strong the plum light behind a screen is. */
  plumOrb: number;
};

export function couplesInk(p: Pick<Dev2Palette, 'theme' | 'accent' | 'room'>): CouplesInk {
  const light = p.theme === 'light';
  const { meTone, meStripes, toggleKnob } = light ? DEV2_COUPLES_LIGHT : DEV2_COUPLES;
  const { leaveLight, leaveDark, verifiedLight, verified } = DEV2_COUPLES_ALL;
  return {
    light,
    meTone,
    meStripes,
    leave: light ? leaveLight : leaveDark,
    leaveRule: DEV2_COUPLES.leave,
    verified: light ? verifiedLight : verified,
    toggleKnob,
    kicker: light ? DEV2_COUPLES_LIGHT.accentText : p.accent.base,
    word: !light ? p.accent.base : p.room ? DEV2_COUPLES_LIGHT.accentWord : p.accent.text, // a circle has its user's accent
    plumOrb: light ? 0.15 : 0.42,
  };
}

/** The accent for words and drawings: as a fill it is too pale to be read on a light ground. */
export const accentInk = ({ theme, accent }: Dev2Palette): string => (theme === 'light' ? accent.text : accent.base);

export const useCouplesInk = (): CouplesInk => couplesInk(useDev2());
