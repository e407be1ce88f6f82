/** Top left, top right, bottom right, bottom left, in dp. */
export type Radii = readonly [number, number, number, number];

/** The radii as a view of this size draws them: neighbours that don't fit on their side shrink all four. */
export function fittingRadii(radii: Radii, width: number, height: number): Radii {
  const wanted = radii.map((radius) => Math.max(0, radius || 0));
  const [topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0] = wanted;
  const share = Math.min(
    1,
    width / Math.max(topLeft + topRight, bottomLeft + bottomRight, 1e-6),
    height / Math.max(topLeft + bottomLeft, topRight + bottomRight, 1e-6),
  );
  return [topLeft * share, topRight * share, bottomRight * share, bottomLeft * share];
}
