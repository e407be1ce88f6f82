import { VIDEO_MAX_MS, VIDEO_MAX_SECONDS } from '@/backend/models/momentLimits';
import { minuteClock } from '@/clock';
import { within } from '@/within';

/*
 * Which part of a video is kept. All but the frames of the strip may be asked on the interface thread. Times are in ms.
 */

export type TrimRange = { startMs: number; endMs: number };
export type TrimEdge = 'start' | 'end';

const TRIM_MAX_MS = VIDEO_MAX_SECONDS * 1_000;
const TRIM_MIN_MS = 1_000;
/** What a screen reader or an arrow key moves an edge by. */
const TRIM_STEP_MS = 500;
/** This near to an end of the video counts as the end. */
const TRIM_EDGE_MS = 50;

function isLength(ms: number): boolean {
  'worklet';
  return Number.isFinite(ms) && ms > 0;
}

/** The longest part that may be kept: all of a short video. */
function maxSpanFor(lengthMs: number): number {
  'worklet';
  if (!isLength(lengthMs)) return 0;
  return lengthMs <= VIDEO_MAX_MS ? lengthMs : TRIM_MAX_MS;
}

function minSpanFor(lengthMs: number): number {
  'worklet';
  return isLength(lengthMs) ? Math.min(TRIM_MIN_MS, lengthMs) : 0;
}

export const needsTrim = (lengthMs: number | null): boolean =>
  lengthMs !== null && Number.isFinite(lengthMs) && lengthMs > VIDEO_MAX_MS;

export const initialRange = (lengthMs: number): TrimRange => ({ startMs: 0, endMs: maxSpanFor(lengthMs) });

/** The range after one edge was moved, which takes the other along where too much would be kept. */
export function moveEdge(range: TrimRange, edge: TrimEdge, toMs: number, lengthMs: number): TrimRange {
  'worklet';
  if (!isLength(lengthMs)) return { startMs: 0, endMs: 0 };
  const [most, least] = [maxSpanFor(lengthMs), minSpanFor(lengthMs)];
  const present = edge === 'start' ? range.startMs : range.endMs;
  const to = Number.isFinite(toMs) ? toMs : present;
  if (edge === 'start') {
    const startMs = Math.max(0, Math.min(Math.max(0, to), range.endMs - least, lengthMs - least));
    return { startMs, endMs: Math.max(startMs + least, Math.min(range.endMs, startMs + most)) };
  }
  const endMs = Math.min(lengthMs, Math.max(Math.min(lengthMs, to), range.startMs + least, least));
  return { startMs: Math.min(endMs - least, Math.max(range.startMs, endMs - most)), endMs };
}

export const stepEdge = (range: TrimRange, edge: TrimEdge, direction: 1 | -1, lengthMs: number): TrimRange =>
  moveEdge(range, edge, (edge === 'start' ? range.startMs : range.endMs) + direction * TRIM_STEP_MS, lengthMs);

/** Whether the range may be shared. */
export function rangeFits({ startMs, endMs }: TrimRange, lengthMs: number): boolean {
  const span = endMs - startMs;
  return (
    isLength(lengthMs) &&
    startMs >= 0 &&
    endMs <= lengthMs + TRIM_EDGE_MS &&
    span >= minSpanFor(lengthMs) &&
    span <= maxSpanFor(lengthMs)
  );
}

export const isWhole = ({ startMs, endMs }: TrimRange, lengthMs: number): boolean =>
  startMs <= TRIM_EDGE_MS && endMs >= lengthMs - TRIM_EDGE_MS;

/** Where a time lies on a bar. */
export function msToX(ms: number, lengthMs: number, width: number): number {
  'worklet';
  if (!(lengthMs > 0 && width > 0)) return 0;
  return (Math.min(lengthMs, Math.max(0, ms)) / lengthMs) * width;
}

const secondsOf = (ms: number): number => Math.max(0, Math.floor((Number.isFinite(ms) ? ms : 0) / 1_000 + 1e-6));

/** As in 0:05 and 60:00. */
export const clockLabel = (ms: number): string => minuteClock(secondsOf(ms));

/** How long the range is, so that it always fits the clocks of its two edges. */
export function spanLabel({ startMs, endMs }: TrimRange, lengthMs?: number): string {
  const cap = lengthMs !== undefined && isLength(lengthMs) ? lengthMs : Infinity;
  const [start, end] = [startMs, endMs].map((ms) => secondsOf(Math.min(cap, ms)));
  return minuteClock(Math.max(0, (end ?? 0) - (start ?? 0)));
}

export const keepsLabel = (range: TrimRange, lengthMs: number): string =>
  `Keeps ${spanLabel(range, lengthMs)} of ${clockLabel(lengthMs)}`;

const UPRIGHT = 9 / 16;

/** How many pictures of the video fill a strip. */
export function stripFrameCount(width: number, height: number, aspect?: number): number {
  if (!(width > 0 && height > 0)) return 0;
  const shape = aspect !== undefined && isLength(aspect) ? aspect : UPRIGHT;
  return within(Math.ceil(width / (height * shape)), 4, 10);
}

/** When the pictures are taken, in seconds: in the middle of equal slices. */
export function stripTimes(lengthMs: number, count: number): number[] {
  if (!isLength(lengthMs) || !(count >= 1) || !Number.isFinite(count)) return [];
  const slices = Math.trunc(count);
  return Array.from({ length: slices }, (_, index) => Math.round((lengthMs * (index + 0.5)) / slices) / 1_000);
}
