import type { ToneKey } from '@/backend/models/tone';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_BASE, DEV2_PLUM, DEV2_TONES } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { mix } from '@/design/tokens/dev2Shades';

/** Colours that only the screens around a chat have. */
export const DEV2_CHATX = {
  lightPage: '#FFFFFF',
  danger: { dark: '#F87171', light: '#DC2626' },
  lightTones: {
    sage: { bg: '#D1FAE5', fg: '#047857', name: '#047857' },
    rose: { bg: '#FFEDD5', fg: '#B4344D', name: '#B45309' },
    sand: { bg: '#FEF3C7', fg: '#92400E', name: '#92400E' },
  },
  lightYou: '#F3E1F2',
  knobOff: '#B7AAB7',
  /** Behind white words, over pictures and pages: the scrim of the light theme is too pale for them. */
  deep: alpha(DEV2_BASE.dark.page, 0.8),
} as const;

/** Their distances, in dp. */
export const xs = { top: 16, foot: 40, section: 20, afterHeadline: 18, track: 0.8 };

export type ChatxPalette = {
  p: Dev2Palette;
  /** A couple's room counts as dark in both themes. */
  dark: boolean;
  page: string;
  /** Second lines, values and headings. */
  quiet: string;
  chevron: string;
  danger: string;
  /** Under a picked chip, and in the search field. */
  pickedFill: string;
};

export function useChatx(): ChatxPalette {
  const p = useDev2();
  const dark = p.theme === 'dark' || p.room;
  return {
    p,
    dark,
    page: dark ? p.page : DEV2_CHATX.lightPage,
    quiet: dark ? p.faint : p.muted,
    chevron: p.faint,
    danger: DEV2_CHATX.danger[p.theme], // a light room has a light ground all the same
    pickedFill: dark ? p.accent.wash : lightYou(p),
  };
}

const lightYou = ({ accent }: Dev2Palette): string =>
  accent.base === DEV2_PLUM.base ? DEV2_CHATX.lightYou : mix(DEV2_CHATX.lightPage, accent.base, 0.31);

export type ChatTone = ToneKey | 'you';
export type ToneColours = { bg: string; fg: string; name: string; ring: string };

/** How a person looks here: their hexagon, their letter, their name and their ring. */
export function toneInk(tone: ChatTone, { p, dark }: ChatxPalette): ToneColours {
  const { accent } = p;
  if (tone === 'you') {
    return { bg: dark ? accent.wash2 : lightYou(p), fg: accent.text, name: accent.text, ring: accent.base };
  }
  const bright = DEV2_TONES.dark[tone];
  const ring = tone === 'ink' ? bright.bg : bright.fg;
  if (tone === 'ink') return { ...(dark ? bright : DEV2_TONES.light.ink), name: p.text, ring };
  if (dark) return { ...bright, name: bright.fg, ring };
  if (tone === 'gold') return { bg: lightYou(p), fg: accent.text, name: accent.text, ring };
  if (tone === 'neutral') return { ...DEV2_TONES.light.neutral, name: DEV2_TONES.light.neutral.fg, ring };
  return { ...DEV2_CHATX.lightTones[tone], ring };
}
