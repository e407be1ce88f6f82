export type Motion = 'still' | 'walking' | 'running' | 'cycling' | 'driving';

/** Degrees. */
export type Point = { lat: number; lng: number };

/** A fix as the phone gives it. Times are milliseconds since 1970. */
export type PhoneFix = Point & { at: number; accuracy: number | null; speed: number | null; heading: number | null };

/** The exact fix that was written last. */
export type LastExact = Point & { motion: Motion | null; at: number; accuracy?: number | null };

/** While somebody moves, a new fix is due this long after the last one written; otherwise after `STILL_EVERY_MS`. */
const MOVING_EVERY_MS = 30_000;
const STILL_EVERY_MS = 600_000;
/** Metres that call for a new fix whatever the time. */
const MOVED_M = 30;

const EARTH_DIAMETER_M = 12_742_017.6;
const FASTEST_MPS = 150;
const SPEED_WINDOW_S = 300;

/** The classes and the speed in metres per second that each stays below. */
const BELOW: readonly [Motion, number][] = [
  ['still', 0.6],
  ['walking', 2.3],
  ['running', 4.2],
  ['cycling', 7.5],
  ['driving', Infinity],
];
export const MOTIONS: readonly Motion[] = BELOW.map(([motion]) => motion);

/** Metres. What is less exact tells no neighbourhood, and can lie far from where the phone is. */
const ROUGH_M = 1_000;
export const isRough = (accuracy: number | null | undefined): boolean => (accuracy ?? 0) > ROUGH_M;

const isMeasure = (value: number | null): value is number => value !== null && Number.isFinite(value) && value >= 0;

export function motionOf(speed: number | null): Motion | null {
  return isMeasure(speed) ? (BELOW.find(([, limit]) => speed < limit)?.[0] ?? null) : null;
}

export const isMoving = (motion: Motion | null): boolean => motion !== null && motion !== 'still';

export const headingOf = (degrees: number | null): number | null => (isMeasure(degrees) ? degrees % 360 : null);

/** The great-circle distance. */
export function metresBetween(a: Point, b: Point): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const half = (from: number, to: number) => Math.sin(radians(to - from) / 2) ** 2;
  const h = half(a.lat, b.lat) + Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * half(a.lng, b.lng);
  return EARTH_DIAMETER_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** The phone's own speed or, when it has none, the one between two fixes that are not too far apart in time. */
export function speedOf(
  fix: PhoneFix,
  previous: (Point & { at: number; accuracy?: number | null }) | null,
): number | null {
  if (isMeasure(fix.speed)) return Math.min(fix.speed, FASTEST_MPS);
  if (!previous) return null;
  const seconds = (fix.at - previous.at) / 1000;
  if (!(seconds > 0 && seconds <= SPEED_WINDOW_S)) return null;
  const metres = metresBetween(previous, fix);
  // Within the accuracy of the two, a distance says nothing.
  if (metres <= (fix.accuracy ?? 0) + (previous.accuracy ?? 0)) return 0;
  if (isRough(fix.accuracy) || isRough(previous.accuracy)) return null;
  return Math.min(metres / seconds, FASTEST_MPS);
}

/** Whether a new fix tells the others enough to be worth writing. */
export function shouldWriteExact(
  last: LastExact | null,
  next: Pick<PhoneFix, 'lat' | 'lng' | 'at'> & { motion: Motion | null },
  now: number,
): boolean {
  if (!last) return true;
  if (next.at <= last.at) return false;
  if (next.motion !== last.motion) return true;
  if (now - last.at >= (isMoving(next.motion) ? MOVING_EVERY_MS : STILL_EVERY_MS)) return true;
  return metresBetween(last, next) >= MOVED_M;
}
