/*
 * Checks the sums behind a player's controls, above all for values that are missing, out of range
 * or not numbers.
 */
import { describe, expect, it } from 'vitest';
import * as playback from './playback';

const { barsFor, clampTime, clock, fractionAt, nextSpeed, parseSpeed, positionSpoken, progressOf, shapeFor } = playback;

describe('speeds', () => {
  it('go round, and start over from any other', () => {
    // 2 is the last speed, so there is none after it and 1 is taken. 0.5 and NaN aren't found, and
    // index -1 plus 1 is the first speed.
    expect([1, 1.25, 1.5, 2, 0.5, Number.NaN].map(nextSpeed)).toEqual([1.25, 1.5, 2, 1, 1, 1]);
  });

  // An empty text and null become 0 and "fast" becomes NaN; none of these is a speed, so 1 is
  // used.
  it.each([
    ['1.50', 1.5],
    ['2', 2],
    ['0.75', 1],
    ['', 1],
    ['fast', 1],
    [null, 1],
  ])('stored as %s are read as %s', (stored, speed) => {
    expect(parseSpeed(stored)).toBe(speed);
  });
});

it.each([
  [0, '0:00'],
  [59.9, '0:59'],
  [60, '1:00'],
  [3_599, '59:59'],
  [3_600, '1:00:00'],
  [3_725, '1:02:05'],
  [-3, '0:00'],
  [Number.NaN, '0:00'],
  [undefined, '0:00'],
])('%s seconds read %s', (time, text) => {
  expect(clock(time)).toBe(text);
});

it('counts whatever a player does not know yet as nothing', () => {
  expect([progressOf(5, 0), progressOf(30, 20), progressOf(-2, 10), progressOf(Number.NaN, 10)]).toEqual([0, 1, 0, 0]);
  expect([clampTime(12, 0), clampTime(Number.NaN, 9), playback.stepTime(3, -5, 60)]).toEqual([0, 0, 0]);
  expect(playback.stepTime(58, 5, 60)).toBe(60);
  expect([fractionAt(50, 0), fractionAt(-10, 100), fractionAt(150, 100), fractionAt(25, 100)]).toEqual([0, 0, 1, 0.25]);
  // An endless length counts as 0, so half of it is 0 and not Infinity.
  expect(playback.secondsAt(50, 100, Infinity)).toBe(0);
  expect(positionSpoken(12.7, 65)).toBe('0:12 of 1:05');
});

it('fits a waveform to its width without a jump', () => {
  // The last bar needs no gap after it: (200 + 2) / 4 is 50.5, so 50 fit. A width of 30 has room
  // for 8, which is raised to 12.
  expect([barsFor(200, 2, 2), barsFor(30, 2, 2), barsFor(0, 2, 2)]).toEqual([50, 12, 12]);
  // Forwards, then backwards, then forwards again: the seventh bar is the first of the third
  // round.
  expect(shapeFor([1, 2, 3], 7)).toEqual([1, 2, 3, 3, 2, 1, 1]);
  expect(shapeFor([], 7)).toEqual([]);
});
