/** Height over width of the second design system's hexagons. The classic ones have their own ratio. */
export const HEX_RATIO = 1.13;

/** The corners as fractions of the box, clockwise from the top. */
const corners = [
  [0.5, 0],
  [0.933, 0.25],
  [0.933, 0.75],
  [0.5, 1],
  [0.067, 0.75],
  [0.067, 0.25],
] as const;

export function hexHeight(width: number): number {
  return Math.round(width * HEX_RATIO);
}

/** The width of the ring around an avatar, in half steps. */
export function ringFor(size: number): number {
  return Math.max(2, Math.round(size * 0.055 * 2) / 2);
}

/** The points of the polygon in a box. An inset one keeps the ratio of the outer one. */
export function hexPoints(w: number, h: number, inset = 0): string {
  const insetY = inset * HEX_RATIO;
  return hexWithin(w, h, { w: w - 2 * inset, h: h - 2 * insetY });
}

/** The points of a smaller polygon in the middle of a box. */
export function hexWithin(w: number, h: number, inner: { w: number; h: number }): string {
  const x = (w - inner.w) / 2;
  const y = (h - inner.h) / 2;
  return corners
    .map(([fx, fy]) => [x + inner.w * fx, y + inner.h * fy])
    .map((corner) => corner.map((n) => n.toFixed(2)).join(','))
    .join(' ');
}
