/** Red, green and blue from 0 to 1. It reads hex colours only, and drops their opacity. */
export function hexToRgb(text: string): [number, number, number] {
  const digits = text.replace('#', '');
  const n = Number.parseInt((digits.length === 3 ? digits.replace(/./g, '$&$&') : digits).slice(0, 6), 16);
  return [(n >> 16) / 255, ((n >> 8) & 255) / 255, (n & 255) / 255];
}
