import { hexChannels, hexDigits } from '@/design/tokens/hexDigits';

/** Red, green and blue from 0 to 1. It reads hex colours only, and drops their opacity. */
export function hexToRgb(text: string): [number, number, number] {
  const [r, g, b] = hexChannels(hexDigits(text).slice(0, 6));
  return [r / 255, g / 255, b / 255];
}
