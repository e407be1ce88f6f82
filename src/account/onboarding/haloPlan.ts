import { type HaloShot, SHOT_ASPECT } from './photos';

type Point = { x: number; y: number };

/** Where a shot lies in a layer that it covers, cut alike at both sides or at top and bottom. */
export function shotIn(width: number, height: number) {
  const w = Math.max(width, SHOT_ASPECT * height);
  const h = w / SHOT_ASPECT;
  return { left: (width - w) / 2, top: (height - h) / 2, width: w, height: h };
}

/** Where the parts of a halo lie in a shot of this size. */
export function haloPlan({ mark, phone }: HaloShot, { width, height }: { width: number; height: number }) {
  const size = mark.size * width;
  const centre = { x: mark.x * width, y: mark.y * height };
  const light = { x: phone.x * width, y: phone.y * height };
  return { size, centre, light, beam: beam(light, centre, size) };
}

/** From the phone up to a chord under the mark, which it widens to. */
function beam(from: Point, to: Point, size: number): string {
  const chord = to.y + 0.12 * size;
  const corners = [
    [from.x - 6, from.y],
    [to.x - 0.42 * size, chord],
    [to.x + 0.42 * size, chord],
    [from.x + 6, from.y],
  ];
  return corners.map((corner) => corner.join()).join(' ');
}
