import type { ToneKey } from '@/backend/models/tone';
import { hashOf } from '@/hash';
import type { Theme } from './colours';
import { parse, relativeLuminance } from './contrast';

type ToneInk = { bg: string; fg: string };

/** Tones only tell people apart. They say nothing about mood or presence. */
export const tones: Record<ToneKey, Record<Theme, ToneInk>> = {
  sage: { light: { bg: '#D1FAE5', fg: '#047857' }, dark: { bg: '#0F2A22', fg: '#6EE7B7' } },
  rose: { light: { bg: '#FFE4CC', fg: '#C2410C' }, dark: { bg: '#3A2214', fg: '#FDBA74' } },
  sand: { light: { bg: '#FEF3C7', fg: '#92400E' }, dark: { bg: '#33280F', fg: '#FDE68A' } },
  ink: { light: { bg: '#0E0E10', fg: '#FFFFFF' }, dark: { bg: '#EEEEF1', fg: '#0E0E10' } },
  gold: { light: { bg: '#F1DDEF', fg: '#632F62' }, dark: { bg: '#3A1F39', fg: '#E2AEDF' } },
  neutral: { light: { bg: '#ECECEF', fg: '#74747B' }, dark: { bg: '#2C2C30', fg: '#8C8C93' } },
};

export const TONES = Object.keys(tones) as ToneKey[];

/** The tones that a person can have. */
export const ASSIGNABLE_TONES: ToneKey[] = TONES.filter((key) => key !== 'neutral');

export function tone(key: ToneKey, theme: Theme): ToneInk {
  return tones[key][theme];
}

/** The tone as an ink on dark grounds. */
export function toneInk(key: ToneKey): string {
  const { bg, fg } = tones[key].dark;
  return lum(bg) > lum(fg) ? bg : fg;
}

/** The tone as an ink on the grounds of a theme. */
export function toneInkFor(key: ToneKey, theme: Theme): string {
  if (theme === 'dark') return toneInk(key);
  const { bg, fg } = tones[key].light;
  return lum(bg) < lum(fg) ? bg : fg;
}

export const toneForUserId = (id: string): ToneKey => toneAt(hashOf(id));

/** By the first group of a UUID; an id that doesn't start with hexadecimal digits gets the first tone. */
export function toneForProfileId(id: string): ToneKey {
  const digits = /^[\da-f]{1,8}/i.exec(id.replaceAll('-', ''));
  return toneAt(digits ? Number.parseInt(digits[0], 16) : 0);
}

function toneAt(n: number) {
  return ASSIGNABLE_TONES[n % ASSIGNABLE_TONES.length] as ToneKey;
}

function lum(colour: string) {
  return relativeLuminance(parse(colour));
}
