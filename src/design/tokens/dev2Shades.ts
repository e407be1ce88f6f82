import { within } from '@/within';
import { alpha } from './colourMaths';
import type { Theme } from './colours';
import { DEV2_BASE } from './dev2Colours';
import { hexDigits } from './hexDigits';

export { alpha as rgba } from './colourMaths';

/** The colour a fraction of the way from one hex colour to another. */
export function mix(from: string, to: string, t: number): string {
  const start = channels(from);
  const end = channels(to);
  const mixed = start.map((channel, i) => {
    const value = Math.round(channel + ((end[i] ?? 0) - channel) * t);
    return within(value, 0, 255).toString(16).padStart(2, '0');
  });
  return `#${mixed.join('')}`.toUpperCase();
}

function channels(colour: string) {
  const hex = hexDigits(colour);
  return [0, 2, 4].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
}

/** A shade made for dark grounds. On light ones a strong shade is a faint dark tint, a weak one a white glow. */
export function darkRgba(theme: Theme, colour: string, a: number): string {
  if (theme === 'dark') return alpha(colour, a);
  return a > 0.4 ? alpha(DEV2_BASE.light.text, Math.round(a * 25) / 100) : alpha(DEV2_BASE.dark.onDeep, a);
}
