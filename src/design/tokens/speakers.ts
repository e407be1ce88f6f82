import type { ToneKey } from '@/backend/models/tone';
import { ACCENTS, type AccentKey, accentInk } from './accents';
import { colourDistance } from './colourMaths';
import type { Theme } from './colours';
import { ASSIGNABLE_TONES, toneInk, toneInkFor } from './tones';

/** How far apart two speakers' colours are at least. */
export const SPEAKING_APART = 45;

const accepted: AccentKey[] = [];

/** The colours of people in a call: the tones, then every accent that can be told from all before it. */
export const SPEAKING_COLOURS = ASSIGNABLE_TONES.map(toneInk);
for (const accent of ACCENTS) {
  const { base } = accentInk(accent, 'dark');
  if (SPEAKING_COLOURS.some((colour) => colourDistance(colour, base) < SPEAKING_APART)) continue;
  accepted.push(accent);
  SPEAKING_COLOURS.push(base);
}

/** The colours of seats in a game. A person has the same place in both lists. */
export const GAME_COLOURS: Record<Theme, string[]> = {
  dark: SPEAKING_COLOURS,
  light: [
    ...ASSIGNABLE_TONES.map((tone) => toneInkFor(tone, 'light')),
    ...accepted.map((accent) => accentInk(accent, 'light').base),
  ],
};

/** The place in these lists that somebody with this tone would like. */
export function speakingSlot(tone: ToneKey): number {
  return Math.max(0, ASSIGNABLE_TONES.indexOf(tone));
}
