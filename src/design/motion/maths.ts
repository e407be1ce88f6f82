import { clock, hourClock, secondsIn } from '@/clock';
import { from0To1 } from '@/within';

// What is also called on the interface thread is marked as a worklet.

/** The heights of a voice note's bars, when its own are missing or too faint to see. */
export const WAVE_SHAPE = [
  0.23, 0.41, 0.64, 0.36, 0.77, 0.5, 0.91, 0.59, 0.32, 0.73, 1, 0.68, 0.41, 0.82, 0.55, 0.27, 0.64, 0.86, 0.45, 0.36,
  0.23,
];

/** A character of a rolling number. The key counts from the right, so that the ones stay the ones when digits come in. */
export type Column = { key: string; char: string; digit: number | null };

export function rollColumns(text: string): Column[] {
  const chars = [...text];
  return chars.map((char, i) => {
    const digit = hasDigits(char) ? Number(char) : null;
    return { key: `${digit === null ? 's' : 'd'}${chars.length - 1 - i}`, char, digit };
  });
}

/** The columns, with what stands between two digits in one piece. */
export function rollRuns(text: string): Column[] {
  const runs: Column[] = [];
  for (const column of rollColumns(text)) {
    const last = runs.at(-1);
    if (last?.digit === null && column.digit === null) {
      last.char += column.char;
      last.key = column.key;
    } else {
      runs.push(column);
    }
  }
  return runs;
}

/** The runs of each word, which ends with the space behind it. Between two words a line may end. */
export function rollWords(text: string): Column[][] {
  const words: Column[][] = [[]];
  for (const { key, char, digit } of rollRuns(text)) {
    const pieces = char.match(/[^ ]* |[^ ]+/g) ?? [];
    pieces.forEach((piece, at) => {
      words.at(-1)?.push({ key: key + '-'.repeat(pieces.length - 1 - at), char: piece, digit });
      if (piece.endsWith(' ')) words.push([]);
    });
  }
  return words.filter((runs) => runs.length > 0);
}

export function hasDigits(text: string): boolean {
  return /[0-9]/.test(text);
}

/** How far a column of the digits 0 to 9 moves to show this one. */
export function digitOffset(digit: number, lineHeight: number): number {
  'worklet';
  return 0 - Math.min(9, Math.max(0, Math.round(digit) || 0)) * lineHeight;
}

/** 01:05, and from one hour on 1:00:00. */
export function clockText(seconds: number): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  return whole < 3600 ? clock(Math.floor(whole / 60), whole % 60) : hourClock(whole);
}

/** The seconds of a text like 1:05, or 0. */
export function parseLength(text: string): number {
  const [, minutes, seconds] = /^([0-9]+):([0-9]{2})$/.exec(text.trim()) ?? [];
  return Number(minutes ?? 0) * 60 + Number(seconds ?? 0);
}

/** Whole seconds until a time; both are in ms. */
export function secondsLeft(time: number, now: number): number {
  return secondsIn(time - now);
}

export function fraction(part: number, whole: number): number {
  return Number.isFinite(whole) && whole > 0 ? from0To1(part / whole) : 0;
}

export function ringGeometry(size: number, strokeWidth: number) {
  const r = Math.max(0, (size - strokeWidth) / 2);
  return { r, circumference: 2 * Math.PI * r };
}

/** The dash offset that leaves this much of a ring drawn. */
export function ringOffset(circumference: number, progress: number): number {
  'worklet';
  return circumference * (1 - from0To1(progress));
}

/** How far a fill as wide as its bar moves to leave this much of it showing. */
export function barOffset(width: number, progress: number): number {
  'worklet';
  return 0 - width * (1 - from0To1(progress));
}

export function playedBars(count: number, progress: number): number {
  return Math.round(count * from0To1(progress));
}

export function staggerDelay(index: number, step: number, cap: number): number {
  return Math.min(cap, Math.max(0, Math.floor(index))) * step;
}

export function shakeOffsets(distance: number): number[] {
  return [1, -1, 0.6, -0.6, 0.25, 0].map((share) => share * distance);
}

/** Spreads looping items evenly over a cycle. */
export function phaseDelay(index: number, count: number, span: number): number {
  return count > 0 ? Math.round(((index % count) / count) * span) : 0;
}

/** A classic button that runs an action. */
export type AsyncState = 'idle' | 'working' | 'done' | 'error';

/** Whether a press counts. */
export function canStart(state: AsyncState): boolean {
  return state !== 'working';
}

export function nextAsyncState(state: AsyncState, event: 'press' | 'resolve' | 'reject' | 'settle'): AsyncState {
  const working = state === 'working';
  switch (event) {
    case 'press':
      return 'working';
    case 'resolve':
      return working ? 'done' : state;
    case 'reject':
      return working ? 'error' : state;
    case 'settle':
      return working ? state : 'idle';
  }
}
