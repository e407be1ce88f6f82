import { parse } from './contrast';
import { hexChannels, hexDigits } from './hexDigits';

/**
 * The colour at this opacity. What can't be read comes back as it is: names of colours, and hex colours
 * that have an opacity of their own.
 */
export function alpha(colour: string, opacity: number): string {
  // Anything smaller would be written as 1e-7, which no style reads. NaN ends here too.
  const a = opacity >= 1e-6 ? Math.min(opacity, 1) : 0;
  const rgb = /^rgba?\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)/.exec(colour);
  if (rgb) return `rgba(${rgb[1]},${rgb[2]},${rgb[3]},${a})`;
  const hex = hexDigits(colour);
  return /^[\da-f]{6}$/i.test(hex) ? `rgba(${hexChannels(hex).join(',')},${a})` : colour;
}

/** How far apart two colours are, from 0 to about 441.67, which is black from white. */
export function colourDistance(a: string, b: string): number {
  const one = parse(a);
  const other = parse(b);
  return Math.hypot(one.r - other.r, one.g - other.g, one.b - other.b);
}
