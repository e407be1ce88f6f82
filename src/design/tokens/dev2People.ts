import type { ToneKey } from '@/backend/models/tone';
import type { Theme } from './colours';
import { DEV2_FEELINGS, DEV2_TONES } from './dev2Colours';
import type { Dev2Palette } from './dev2Palette';

/** The user is drawn in their own accent. */
export type Dev2Tone = ToneKey | 'you';

export function dev2Tone(tone: Dev2Tone, palette: Dev2Palette): { bg: string; fg: string } {
  if (tone === 'you') return { bg: palette.accent.wash2, fg: palette.accent.text };
  return DEV2_TONES[palette.theme][tone];
}

/** The ink of a person's name. */
export function toneName(tone: Dev2Tone, palette: Dev2Palette): string {
  return tone === 'ink' ? palette.text : dev2Tone(tone, palette).fg;
}

export function toneRing(tone: Dev2Tone, palette: Dev2Palette): string {
  if (tone === 'you') return palette.accent.base;
  const { bg, fg } = DEV2_TONES[palette.theme][tone];
  return tone === 'ink' && palette.theme === 'dark' ? bg : fg; // its ink is as dark as the page
}

type FeelingKey = keyof typeof DEV2_FEELINGS.dark;

/** The feelings that have colours. */
export const FEELINGS = Object.keys(DEV2_FEELINGS.dark) as FeelingKey[];

/** People's words for them. "Calm" has the colours of steady; those under its own name are for "peaceful". */
const feelings = new Map<string, FeelingKey>([
  ...FEELINGS.map((key) => [key, key] as const),
  ['calm', 'steady'],
  ['restless', 'wired'],
  ['sensitive', 'tender'],
  ['tired', 'flat'],
  ['excited', 'buzzing'],
  ['stressed', 'frayed'],
  ['happy', 'buzzing'],
  ['anxious', 'frayed'],
  ['sad', 'low'],
  ['peaceful', 'calm'],
  ['loved', 'tender'],
]);

export function feelingColour(word: string, theme: Theme): { dot: string; bg: string; fg: string } {
  return DEV2_FEELINGS[theme][feelings.get(word.trim().toLowerCase()) ?? 'flat'];
}
