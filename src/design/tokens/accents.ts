/*
 * Holds the accents with their colours for both themes, and the lookups on them. The `accents`
 * object is the one source: the key type, the ordered list and the check for unknown values all
 * follow from it, so a new entry reaches them without further edits. Values from outside have to
 * pass `isAccent` first, because the lookups index straight into the object.
 */
import type { Theme } from './colours';

/** The accent itself, text in it, a ground tinted with it, and the hairline on such a ground. */
type AccentInk = { base: string; text: string; wash: string; washRule: string };

/** The accents that people choose from, in the order they are offered in. */
export const accents = {
  plum: {
    label: 'Plum',
    light: { base: '#7A3B78', text: '#632F62', wash: '#F4E7F3', washRule: '#E2C6E0' },
    dark: { base: '#D99AD6', text: '#E2AEDF', wash: '#2A1729', washRule: 'rgba(217,154,214,0.35)' },
  },
  violet: {
    label: 'Violet',
    light: { base: '#6545B8', text: '#4F3496', wash: '#F0ECFB', washRule: '#D9D0F5' },
    dark: { base: '#A99AEF', text: '#BCB0F4', wash: '#1F1A33', washRule: 'rgba(169,154,239,0.35)' },
  },
  garnet: {
    label: 'Garnet',
    light: { base: '#A8324A', text: '#8A2439', wash: '#F8E7EA', washRule: '#EDC6CE' },
    dark: { base: '#F08A9C', text: '#F49FAE', wash: '#2E161B', washRule: 'rgba(240,138,156,0.35)' },
  },
  terracotta: {
    label: 'Terracotta',
    light: { base: '#A3461F', text: '#863917', wash: '#F8EAE2', washRule: '#EDCDBD' },
    dark: { base: '#F0976E', text: '#F4AA88', wash: '#2E1B13', washRule: 'rgba(240,151,110,0.35)' },
  },
  marigold: {
    label: 'Marigold',
    light: { base: '#8A5B00', text: '#744C00', wash: '#FBF1DC', washRule: '#F0D9A8' },
    dark: { base: '#F2B84B', text: '#F5C66C', wash: '#2D2312', washRule: 'rgba(242,184,75,0.35)' },
  },
  sage: {
    label: 'Sage',
    light: { base: '#546D60', text: '#43594E', wash: '#E6EEE9', washRule: '#C7D8CE' },
    dark: { base: '#9DBDAB', text: '#B0CBBC', wash: '#18231E', washRule: 'rgba(157,189,171,0.35)' },
  },
  teal: {
    label: 'Teal',
    light: { base: '#1F6F6B', text: '#175955', wash: '#E0F0EE', washRule: '#B9DCD8' },
    dark: { base: '#6CCBC3', text: '#88D6CF', wash: '#102524', washRule: 'rgba(108,203,195,0.35)' },
  },
  ocean: {
    label: 'Ocean',
    light: { base: '#2F5FA8', text: '#244C88', wash: '#E4ECF8', washRule: '#C3D3EE' },
    dark: { base: '#8AB0EE', text: '#A0BFF2', wash: '#141E30', washRule: 'rgba(138,176,238,0.35)' },
  },
  slate: {
    label: 'Slate',
    light: { base: '#3E4A5C', text: '#2F3947', wash: '#E8EBEF', washRule: '#CDD3DC' },
    dark: { base: '#AEB8C8', text: '#C0C8D4', wash: '#1C2028', washRule: 'rgba(174,184,200,0.35)' },
  },
} satisfies Record<string, Record<Theme, AccentInk> & { label: string }>;

/**
 * Stays a union of the exact names because the object is checked with `satisfies`; a type
 * annotation would widen it to any string.
 */
export type AccentKey = keyof typeof accents;

/**
 * Keys like these come out in the order they are written in, so moving an entry above also moves
 * it in what is offered. The cast is needed since `Object.keys` answers plain strings.
 */
export const ACCENTS = Object.keys(accents) as AccentKey[];

/**
 * The colours of these two also stand in `colours`, under `gold` and `accent.red`: #7A3B78 is
 * plum's light base in both places.
 */
export const DEFAULT_ACCENT: AccentKey = 'plum';
export const DEFAULT_COUPLES_ACCENT: AccentKey = 'garnet';

/**
 * Takes anything, null and numbers included. It searches the list and not the object, so inherited
 * names such as "toString" are no accents, and "Ocean" fails on its capital.
 */
export function isAccent(value: unknown): value is AccentKey {
  return ACCENTS.includes(value as AccentKey);
}

/**
 * Hands out the entry itself and no copy, so a caller that changed it would change the accent
 * everywhere.
 */
export function accentInk(accent: AccentKey, theme: Theme): AccentInk {
  return accents[accent][theme];
}

export function accentLabel(accent: AccentKey): string {
  return accents[accent].label;
}

/** The plain ground of a text moment by somebody with this accent. */
export function momentGround(accent: AccentKey): string {
  // Light in either theme, so the ground depends on the accent alone: violet gives #6545B8 on a
  // dark screen too.
  return accents[accent].light.base;
}
