import { describe, expect, it } from 'vitest';
import {
  barOffset,
  canStart,
  clockText,
  digitOffset,
  fraction,
  nextAsyncState,
  parseLength,
  phaseDelay,
  playedBars,
  ringGeometry,
  ringOffset,
  rollColumns,
  rollRuns,
  rollWords,
  secondsLeft,
  staggerDelay,
} from './maths';

const none = Number.NaN;

describe('rolling digits', () => {
  const runsOf = (text: string) => rollRuns(text).map(({ key, char }) => `${key} ${char}`);

  it('keeps what stands between two digits in one piece', () => {
    expect(runsOf('1,234')).toEqual(['d4 1', 's3 ,', 'd2 2', 'd1 3', 'd0 4']);
    expect(runsOf('12 km')).toEqual(['d4 1', 'd3 2', 's0  km']);
    expect(runsOf('')).toEqual([]);
  });

  it('lets a line end between words, never in a number', () => {
    const words = rollWords('₦7,000 of ₦6,000');
    expect(words.map((runs) => runs.map(({ char }) => char).join(''))).toEqual(['₦7,000 ', 'of ', '₦6,000']);
    const keys = words.flat().map(({ key }) => key);
    expect(new Set(keys).size).toBe(keys.length);
  });

  it('counts an emoji once, and only 0 to 9 as digits', () => {
    expect(rollColumns('7🔥٣')).toEqual([
      { key: 'd2', char: '7', digit: 7 },
      { key: 's1', char: '🔥', digit: null },
      { key: 's0', char: '٣', digit: null },
    ]);
  });

  it('moves a column to its digit, and no further than it goes', () => {
    expect([3, 12, 0, -4, 2.5, none].map((digit) => digitOffset(digit, 20))).toEqual([-60, -180, 0, 0, -60, 0]);
  });
});

it.each<[number, string]>([
  [59, '00:59'],
  [61, '01:01'],
  [3600, '1:00:00'],
  [3661.9, '1:01:01'],
  [36_000, '10:00:00'],
  [-5, '00:00'],
  [none, '00:00'],
])('writes %s seconds as %s', (seconds, text) => {
  expect(clockText(seconds)).toBe(text);
});

it.each<[string, number]>([
  ['1:05', 65],
  [' 12:30 ', 750],
  ['1:75', 135],
  ['1:5', 0],
  ['1:05:00', 0],
  ['', 0],
])('reads "%s" as %s seconds', (text, seconds) => {
  expect(parseLength(text)).toBe(seconds);
});

it('counts a begun second as left', () => {
  expect([1, 1000, 1001, 0, -500].map((ahead) => secondsLeft(5000 + ahead, 5000))).toEqual([1, 1, 2, 0, 0]);
});

describe('progress', () => {
  it('stays between nothing and all', () => {
    expect([fraction(1, 4), fraction(5, 4), fraction(-1, 4), fraction(3, 0), fraction(none, 4)]).toEqual([
      0.25, 1, 0, 0, 0,
    ]);
    expect([0.25, 1, 7, -1, none].map((progress) => ringOffset(100, progress))).toEqual([75, 0, 0, 100, 100]);
    expect([0.25, 1, 7, -1, none].map((progress) => barOffset(200, progress))).toEqual([-150, 0, 0, -200, -200]);
    expect([0.5, none].map((progress) => playedBars(21, progress))).toEqual([11, 0]);
  });

  it('has no ring inside a stroke wider than it', () => {
    expect(ringGeometry(4, 10)).toEqual({ r: 0, circumference: 0 });
  });
});

it('spreads delays over a list and over a cycle', () => {
  expect([0, 2, 12, -1].map((index) => staggerDelay(index, 28, 6))).toEqual([0, 56, 168, 0]);
  expect([phaseDelay(1, 6, 1200), phaseDelay(7, 6, 1200), phaseDelay(3, 0, 1200)]).toEqual([200, 200, 0]);
});

it('leads a button through its action, whatever comes late or twice', () => {
  const states = ['idle', 'working', 'done', 'error'] as const;
  const after = (event: Parameters<typeof nextAsyncState>[1]) => states.map((state) => nextAsyncState(state, event));
  expect(after('press')).toEqual(['working', 'working', 'working', 'working']);
  expect(after('resolve')).toEqual(['idle', 'done', 'done', 'error']);
  expect(after('reject')).toEqual(['idle', 'error', 'done', 'error']);
  expect(after('settle')).toEqual(['idle', 'working', 'idle', 'idle']);
  expect(states.map(canStart)).toEqual([true, false, true, true]);
});
