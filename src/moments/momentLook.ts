import { oneOf } from '@/backend/models/fields';
import { MOMENT_GROUNDS } from '@/design/tokens/momentGrounds';

/** Faces for a moment's words. `scale` makes up for faces that draw small or large. */
export const MOMENT_FONTS = [
  { key: 'clean', label: 'Clean', face: 'Geologica-Bold', scale: 1 },
  { key: 'serif', label: 'Serif', face: 'PlayfairDisplay-Bold', scale: 1 },
  { key: 'strong', label: 'Strong', face: 'BebasNeue-Regular', scale: 1.3 },
  { key: 'hand', label: 'Hand', face: 'Caveat-Bold', scale: 1.3 },
  { key: 'type', label: 'Type', face: 'SpaceMono-Bold', scale: 0.88 },
  { key: 'script', label: 'Script', face: 'Pacifico-Regular', scale: 0.9 },
] as const;

export type MomentFont = (typeof MOMENT_FONTS)[number]['key'];
export type MomentGround = (typeof MOMENT_GROUNDS)[number]['key'];

/** How a moment's words are drawn, and on what when there is no picture. */
export type MomentLook = { font: MomentFont; ground: MomentGround | null };

export const DEFAULT_FONT: MomentFont = MOMENT_FONTS[0].key;
export const DEFAULT_GROUND: MomentGround = MOMENT_GROUNDS[0].key;

const FONT_KEYS = MOMENT_FONTS.map((font) => font.key);
const GROUND_KEYS = MOMENT_GROUNDS.map((ground) => ground.key);

type Key = string | null | undefined;
const fontAt = (key: Key) => MOMENT_FONTS.find((font) => font.key === key) ?? MOMENT_FONTS[0];
const groundAt = (key: Key) => MOMENT_GROUNDS.find((ground) => ground.key === key);

export const fontOf = (key: unknown): MomentFont | null => oneOf(FONT_KEYS, key);
export const groundOf = (key: unknown): MomentGround | null => oneOf(GROUND_KEYS, key);

export function fontFace(key: Key): { face: string; scale: number } {
  const { face, scale } = fontAt(key);
  return { face, scale };
}

export const fontLabel = (key: Key): string => fontAt(key).label;

/** The font after this one, round and round. */
export function nextFont(key: Key): MomentFont {
  return FONT_KEYS[FONT_KEYS.findIndex((font) => font === key) + 1] ?? DEFAULT_FONT;
}

export function groundColors(key: Key): [from: string, to: string] | null {
  const ground = groundAt(key);
  return ground ? [ground.from, ground.to] : null;
}

/** The ground as a style's `backgroundImage`. */
export function groundImage(key: Key): string | undefined {
  const ground = groundAt(key);
  return ground && `linear-gradient(160deg, ${ground.from}, ${ground.to})`;
}
