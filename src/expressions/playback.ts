import { lengthClock } from '@/clock';
import { from0To1 } from '@/within';

/** In the order in which a tap goes through them. */
const SPEEDS = [1, 1.25, 1.5, 2] as const;
export type Speed = (typeof SPEEDS)[number];

const speedOf = (value: number): Speed => SPEEDS.find((speed) => speed === value) ?? 1;

export const nextSpeed = (speed: number): Speed => SPEEDS[SPEEDS.findIndex((one) => one === speed) + 1] ?? 1;
export const speedLabel = (speed: number): string => `${speed}×`;
export const speedSpoken = (speed: number): string => (speed === 1 ? 'Normal speed' : `${speed} times speed`);
export const parseSpeed = (stored: string | null | undefined): Speed => speedOf(Number(stored));

/** Where on a track a finger is, from 0 to 1. Gestures ask it too, from their own thread. */
export function fractionAt(x: number, width: number): number {
  'worklet';
  return width > 0 ? from0To1(x / width) : 0;
}

/*
 * Players answer nothing, or no number, until they have loaded: all of that counts as 0.
 */

const positive = (value: number | null | undefined): number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : 0;

export const secondsAt = (x: number, width: number, length?: number | null): number =>
  fractionAt(x, width) * positive(length);

export const clampTime = (time: number | null | undefined, length?: number | null): number =>
  Math.min(positive(time), positive(length));

export const stepTime = (time: number, step: number, length?: number | null): number => clampTime(time + step, length);

export const progressOf = (place: number | null | undefined, length?: number | null): number =>
  positive(length) === 0 ? 0 : Math.min(1, positive(place) / positive(length));

/** As in 0:59 and 1:02:05. A second counts once it is over. */
export const clock = (time: number | null | undefined): string => lengthClock(Math.floor(positive(time)));

export const positionSpoken = (position: number | null | undefined, length?: number | null): string =>
  `${clock(position)} of ${clock(length)}`;

/** How many bars of a waveform fit, but never so few that it stops looking like one. */
export const barsFor = (width: number, bar: number, gap: number, fewest = 12): number =>
  width > 0 && bar > 0 ? Math.max(fewest, Math.floor((width + gap) / (bar + gap))) : fewest;

/** The heights of so many bars. The template runs forwards and backwards in turn, so nothing jumps where it joins. */
export function shapeFor(template: readonly number[], count: number): number[] {
  const { length } = template;
  if (length === 0) return [];
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    const at = index % length;
    return template[Math.floor(index / length) % 2 === 0 ? at : length - 1 - at] ?? 0;
  });
}
