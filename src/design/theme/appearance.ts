/*
 * Defines the default appearance, turns stored text into a complete one, and lays newer choices
 * over it.
 */
import { fieldsIn } from '@/backend/models/fields';
import { DEFAULT_ACCENT, DEFAULT_COUPLES_ACCENT, isAccent } from '@/design/tokens/accents';
import type { Appearance } from './ThemeContext';

/**
 * Changing this key would leave choices stored under it unread.
 */
export const APPEARANCE_KEY = 'velmora.appearance';

export const DEFAULT_APPEARANCE: Appearance = {
  pref: null,
  accent: DEFAULT_ACCENT,
  couplesAccent: DEFAULT_COUPLES_ACCENT,
  headerPhoto: null,
  chatDoodles: true,
};

/** Reads what is stored field by field: one that makes no sense takes its default, and the others stay. */
export function parseAppearance(text: string | null): Appearance {
  const { pref, accent, couplesAccent, headerPhoto, chatDoodles } = fieldsIn(text);
  // Only a stored `false` turns the doodles off; a missing value keeps them on.
  return {
    pref: pref === 'light' || pref === 'dark' ? pref : null,
    accent: isAccent(accent) ? accent : DEFAULT_ACCENT,
    couplesAccent: isAccent(couplesAccent) ? couplesAccent : DEFAULT_COUPLES_ACCENT,
    headerPhoto: typeof headerPhoto === 'string' ? headerPhoto : null,
    chatDoodles: chatDoodles !== false,
  };
}

/**
 * Pending keys win, even with null: loaded dark and plum with a pending ocean accent gives dark
 * and ocean.
 */
export function mergeOverLoaded(loaded: Appearance, pending: Partial<Appearance>): Appearance {
  return { ...loaded, ...pending };
}
