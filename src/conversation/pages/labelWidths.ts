import { type TextVariant, type } from '@/design/tokens/typeScale';
import { face } from '@/design/type/face';
import { FACE_WIDTHS } from './faceWidths';

/** The narrowest screen that the kit is made for, in dp, and the largest text. */
export const NARROWEST = 360;
export const LARGEST_FONT_SCALE = 2;

type Setting = { uppercase?: boolean; scale?: number; size?: number; letterSpacing?: number; weight?: string };

/** How wide a line is in a face, without drawing it. */
function lineWidth(text: string, faceName: string, size: number, letterSpacing = 0): number {
  const { unitsPerEm = 1, fallback = 0, widths = {} } = FACE_WIDTHS[faceName] ?? {};
  const letters = [...text];
  const units = letters.reduce((sum, letter) => sum + (widths[letter] ?? fallback), 0);
  return (units / unitsPerEm) * size + letterSpacing * letters.length;
}

/** The same in one of the type scale's variants. */
export function textWidth(text: string, variant: TextVariant, setting: Setting = {}): number {
  const { family, size, letterSpacing } = type[variant];
  const { uppercase = variant === 'kicker', scale = 1, weight = type[variant].weight } = setting;
  return lineWidth(
    uppercase ? text.toUpperCase() : text,
    face(family, weight),
    (setting.size ?? size) * scale,
    (setting.letterSpacing ?? letterSpacing) * scale,
  );
}

export const widestWord = (text: string, variant: TextVariant, setting?: Setting): number =>
  Math.max(0, ...text.split(/\s+/).map((word) => textWidth(word, variant, setting)));

/** How wide a row's labels are: all alike, else each as it needs, else wider than the row, which scrolls. */
export function cellLayout(
  labels: readonly string[],
  width: number,
  variant: TextVariant,
  scale: number,
  pad: number,
  weight?: string,
): { scroll: boolean; widths: number[] } {
  const share = width / Math.max(1, labels.length);
  const needs = labels.map((label) => Math.ceil(textWidth(label, variant, { scale, weight }) + 2 * pad));
  if (needs.every((need) => need <= share)) return { scroll: false, widths: needs.map(() => share) };
  const spare = width - needs.reduce((sum, need) => sum + need, 0);
  if (spare >= 0) return { scroll: false, widths: needs.map((need) => need + spare / labels.length) };
  return { scroll: true, widths: needs.map((need) => Math.max(need, Math.ceil(share))) };
}

/** An even grid: no more columns than its rows need, and cells that fill the width. */
export function gridColumns(
  width: number,
  cell: number,
  gap: number,
  count: number,
): { columns: number; cell: number } {
  if (!(width > 0)) return { columns: 1, cell };
  const cells = Math.max(1, count);
  const fitting = Math.max(1, Math.floor((width + gap) / (cell + gap)));
  const columns = Math.ceil(cells / Math.ceil(cells / Math.min(cells, fitting)));
  return { columns, cell: (width - gap * (columns - 1)) / columns };
}

/** The text scale to measure with. A cap below 1 is none. */
export function effectiveScale(fontScale: number, cap = Infinity): number {
  const scale = fontScale > 0 ? fontScale : 1;
  return cap >= 1 ? Math.min(scale, cap) : scale;
}
