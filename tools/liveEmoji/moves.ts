import type { Canvas } from './brush';

/** Movements over a loop, whose time runs from 0 to 1. All of them end where they begin. */

/** Swings between -1 and 1. */
export const swing = (time: number, times = 1, ahead = 0) => Math.sin(2 * Math.PI * (times * time + ahead));

/** How far into a part of the loop the time is, from 0 to 1; outside of it 0. The part may reach over the loop's end. */
export function part(time: number, from: number, length: number): number {
  const into = (((time - from) % 1) + 1) % 1;
  return into < length ? into / length : 0;
}

export const smooth = (share: number) => share * share * (3 - 2 * share);

/** Goes up to 1 and back within a part of the loop, and stays there for the middle `held` of it. */
export function once(time: number, from: number, length: number, held = 0): number {
  const share = part(time, from, length);
  const edge = (1 - held) / 2;
  return smooth(Math.min(1, Math.min(share, 1 - share) / edge));
}

export const between = (from: number, to: number, share: number) => from + (to - from) * share;

/** Breathing, or a hop's landing: a body that is pressed down grows wider. */
export const pressed = (by: number) => ({ sx: 1 + by, sy: 1 - by });

/** A picture at a moment of its loop. */
export type Drawing = (g: Canvas, time: number) => void;

/** Begins the loop at the moment that says most: it is also the still. */
export const from =
  (start: number, drawing: Drawing): Drawing =>
  (g, time) =>
    drawing(g, (time + start) % 1);
