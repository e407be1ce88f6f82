/** The digits of a hex colour, two for each channel also where it has only one. They are not checked. */
export function hexDigits(colour: string): string {
  const digits = colour.replace('#', '');
  return digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
}

/** Red, green and blue from 0 to 255 out of six digits. What is no number is black. */
export function hexChannels(digits: string): [number, number, number] {
  const n = Number.parseInt(digits, 16);
  return [n >> 16, (n >> 8) & 255, n & 255];
}
