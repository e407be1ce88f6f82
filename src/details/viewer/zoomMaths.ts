/*
 * Gestures ask all of this on the interface thread, where a parameter can't take a constant for its default. Points are
 * in dp from the centre of the page. A photo is moved by `t` and then enlarged `s` times about the centre.
 */

type Point = { x: number; y: number };

const MAX_ZOOM = 4;
const DOUBLE_ZOOM = 2.5;
/** A pinch that ends at this scale or below springs back. */
export const REST_ZOOM = 1.02;

/** A touch, given from the page's top left corner. */
export function fromCentre(x: number, y: number, width: number, height: number): Point {
  'worklet';
  return { x: x - width / 2, y: y - height / 2 };
}

export function clampScale(s: number, maxAt?: number): number {
  'worklet';
  return Math.min(maxAt ?? MAX_ZOOM, Math.max(1, s));
}

/** Keeps the page from being moved further than its edges have grown past the screen's. */
export function clampPan(v: number, extent: number, s: number): number {
  'worklet';
  const room = Math.max(0, (extent * s - extent) / 2);
  return Math.min(room, Math.max(-room, v));
}

export function clampPoint(t: Point, width: number, height: number, s: number): Point {
  'worklet';
  return { x: clampPan(t.x, width, s), y: clampPan(t.y, height, s) };
}

/** Where to move the photo for what was under `from` to lie under `to`, once it is enlarged `s1` times. */
export function pinchTo(from: Point, to: Point, s0: number, t0: Point, s1: number): Point {
  'worklet';
  return { x: to.x - (s1 * (from.x - t0.x)) / s0, y: to.y - (s1 * (from.y - t0.y)) / s0 };
}

/** Enlarges what was tapped, or takes the whole photo back. */
export function doubleTapTo(tap: Point, s0: number, t0: Point, width: number, height: number, zoom?: number) {
  'worklet';
  const to = zoom ?? DOUBLE_ZOOM;
  if (s0 > 1) return { scale: 1, t: { x: 0, y: 0 } };
  return { scale: to, t: clampPoint(pinchTo(tap, tap, s0, t0, to), width, height, to) };
}
