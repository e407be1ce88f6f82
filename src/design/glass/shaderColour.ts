import { parse } from '@/design/tokens/contrast';

/** Red, green, blue and alpha from 0 to 1, as shaders take them. A colour that can't be read is transparent. */
export function shaderColour(colour: string): number[] {
  try {
    const { r, g, b, a } = parse(colour);
    const channels = [r / 255, g / 255, b / 255, a];
    return channels.every(Number.isFinite) ? channels : [0, 0, 0, 0];
  } catch {
    return [0, 0, 0, 0];
  }
}
