import { hexDigits } from './hexDigits';

/** Channels from 0 to 255, fractions allowed; alpha from 0 to 1. */
export type ParsedColour = { r: number; g: number; b: number; a: number };

/** The least contrasts of WCAG 2 for body text, large text and parts of the interface. */
export const WCAG_BODY = 4.5;
export const WCAG_LARGE = 3;
export const WCAG_UI = 3;

const FUNCTION_FORM = /^rgba?\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)\s*(?:,\s*([\d.]+)\s*)?\)$/i;

/** Reads hex and rgb colours. Digits are not checked one by one: letters beyond F give channels that are no numbers. */
export function parse(colour: string): ParsedColour {
  const [, ...channels] = FUNCTION_FORM.exec(colour.trim()) ?? [];
  if (channels.length) {
    const [r = 0, g = 0, b = 0, a = 1] = channels.map((channel) => (channel === undefined ? 1 : Number(channel)));
    return { r, g, b, a };
  }
  const hex = hexDigits(colour.trim());
  if (hex.length !== 6 && hex.length !== 8) throw new Error(`contrast: cannot parse colour "${colour}"`);
  const at = (index: number) => Number(`0x${hex.slice(index, index + 2)}`);
  return { r: at(0), g: at(2), b: at(4), a: hex.length === 8 ? at(6) / 255 : 1 };
}

/** The foreground laid over the background, which counts as opaque. */
export function composite(foreground: string, background: string): ParsedColour {
  return laidOver(parse(foreground), parse(background));
}

/** A colour at its own opacity over one that counts as opaque. */
export function laidOver(over: ParsedColour, under: ParsedColour): ParsedColour {
  if (over.a >= 1) return over;
  const mixed = (channel: 'r' | 'g' | 'b') => over[channel] * over.a + under[channel] * (1 - over.a);
  return { r: mixed('r'), g: mixed('g'), b: mixed('b'), a: 1 };
}

export function relativeLuminance({ r, g, b }: Omit<ParsedColour, 'a'>): number {
  const linear = (channel: number) => {
    const c = channel / 255;
    return c <= 0.03928 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * linear(r) + 0.7152 * linear(g) + 0.0722 * linear(b);
}

/** From 1, the same, to 21, black on white. */
export function contrastRatio(foreground: string, background: string): number {
  const one = relativeLuminance(composite(foreground, background));
  const other = relativeLuminance(parse(background));
  return (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05);
}

/** The contrast as people write it, to one decimal. */
export function ratio(foreground: string, background: string): number {
  return Math.round(contrastRatio(foreground, background) * 10) / 10;
}
