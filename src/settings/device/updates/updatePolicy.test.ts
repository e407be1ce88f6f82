/*
 * Pins down the update rules as plain functions, without clock, network or screen. The tables
 * start from a case that says yes and change one thing at a time, so a wrong answer points to a
 * single condition. The limits are tried at their exact value and one millisecond below.
 */
import { expect, it } from 'vitest';
import {
  callInTheWay,
  isOfflineError,
  restartOnReturn,
  shouldCheck,
  survivesRestart,
  updateNote,
} from './updatePolicy';

/**
 * Exactly ten minutes after the last check, the earliest moment that counts.
 */
const look = { enabled: true, busy: false, online: true, lastAt: 0, now: 600_000 };

// A null `lastAt` means no check yet, so even `now: 1` is late enough. An unknown network counts
// as worth a try; only a certain false stops it.
it.each([
  [{}, true],
  [{ now: 599_999 }, false],
  [{ lastAt: null, now: 1 }, true],
  [{ online: null }, true],
  [{ online: false }, false],
  [{ busy: true }, false],
  [{ enabled: false }, false],
])('looks for an update when %j: %s', (given, answer) => {
  expect(shouldCheck({ ...look, ...given })).toBe(answer);
});

// A null `awayMs` means that no departure was noted, which is not the same as a short absence.
it.each([
  [{}, true],
  [{ awayMs: 59_999 }, false],
  [{ awayMs: null }, false],
  [{ busy: true }, false],
  [{ pending: false }, false],
])('restarts on a return when %j: %s', (given, answer) => {
  expect(restartOnReturn({ pending: true, awayMs: 60_000, busy: false, ...given })).toBe(answer);
});

// A call that is `ending` no longer counts, while one still `acquiringMedia` does.
it('keeps out of the way of a call from its first ring to its end', () => {
  const phases = ['idle', 'acquiringMedia', 'connected', 'ending', 'ended'] as const;
  const answers = phases.map((phase) => callInTheWay({ phase }, false, false));
  expect(answers).toEqual([false, true, true, false, false]);
  expect([callInTheWay(null, true, false), callInTheWay(null, false, true)]).toEqual([true, true]);
  expect(updateNote(true, true)?.action).toBeNull();
  expect(updateNote(true, false)?.action).toBe('Restart now');
  expect(updateNote(false, true)).toBeNull();
});

// A thread passes with exactly one segment after `/thread/`, so `/add` behind it fails.
it.each([
  ['/sky', true],
  ['/thread/c1c1e001', true],
  ['/thread/c1c1e001/add', false],
  ['/new/name', false],
  ['/watch/c1c1e001', false],
  ['/', false],
])('restarts by itself at %s: %s', (path, answer) => {
  expect(survivesRestart(path)).toBe(answer);
});

// Case does not matter, and a value without a `message` is read as text itself, so null becomes
// "null" and matches nothing.
it.each([
  [new Error('Network request failed'), true],
  [new Error('The request TIMED OUT'), true],
  ['java.net: Unable to resolve host', true],
  [{ message: 'time out' }, true],
  [new Error('The manifest is not signed'), false],
  [null, false],
])('reads %s as being offline: %s', (error, answer) => {
  expect(isOfflineError(error)).toBe(answer);
});
