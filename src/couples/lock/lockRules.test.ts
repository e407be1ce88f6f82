/*
 * These tests pin down the lock's pure rules: which PINs count, how a record proves one, how waits
 * grow, when an open room shuts again, and whether a page stands behind the lock. Time is passed
 * in as plain numbers, so nothing here sleeps. The PIN tests build a record with makeRecord, then
 * check it through verifyPin or damage it for parseRecord. The session tests fold a list of events
 * through nextSession, each result being the start of the next step.
 */
import { describe, expect, it, onTestFinished } from 'vitest';
import { deriveKey as onPhone } from '@/platform/kept/keyDerivation.ts';
import { deriveKey } from '@/platform/kept/keyDerivation';
import { hashPin, hexOf, makeRecord, parseRecord, sameHex, validPin, verifyPin } from './pin';
import { COLD, nextSession, roomPageLock, type SessionEvent } from './session';
import { afterFailure, type LockTries, NO_TRIES, parseTries, triesLeft, waitLeft, waitWords } from './tries';

/**
 * Sixteen bytes is the least makeRecord accepts, so the slice(1) further down falls one byte
 * short.
 */
const salt = new Uint8Array(16).fill(7);

// The last two cases guard the pattern: digits of another script are refused, and so is a line
// break after four good digits.
it.each([
  ['0000', true],
  ['123456', true],
  ['123', false],
  ['1234567', false],
  ['12a4', false],
  ['', false],
  ['١٢٣٤', false],
  ['1234\n', false],
])('takes %j for a PIN: %s', (pin, is) => expect(validPin(pin)).toBe(is));

it('knows a PIN again, derived alike on a phone and in a browser', async () => {
  // A thousand rounds is the least parseRecord accepts, and far quicker than the usual 20,000.
  const record = await makeRecord('0451', salt, 1000);
  expect(await verifyPin('0451', record)).toBe(true);
  expect(await verifyPin('0452', record)).toBe(false);
  expect(await verifyPin('0451999', record)).toBe(false);
  expect(hexOf(await onPhone('0451', salt, 1000))).toBe(record.hash);
  const { subtle } = crypto;
  // With subtle gone, deriveKey has to reach the same hash another way. The property stays
  // configurable so that it can be put back when the test ends, even after a failed expectation.
  Object.defineProperty(crypto, 'subtle', { value: undefined, configurable: true }); // as on a page without HTTPS
  onTestFinished(() => void Object.defineProperty(crypto, 'subtle', { value: subtle, configurable: true }));
  expect(hexOf(await deriveKey('0451', salt, 1000))).toBe(record.hash);
  expect(await hashPin('0451', salt, 1000)).toBe(record.hash);
  await expect(makeRecord('abcd5', salt)).rejects.toThrow('A PIN is 4 to 6 digits.');
  await expect(makeRecord('0451', salt.slice(1))).rejects.toThrow('The salt is too short.');
  expect(sameHex('ab', 'abc')).toBe(false);
});

it('reads a damaged record as none', async () => {
  const record = await makeRecord('0451', salt, 1000);
  expect(parseRecord(record)).toBe(record);
  // Each entry spoils one field of a good record. The salt of sevens has no letters, so upper case
  // alone would change nothing; hence the "A" put in for its first zero.
  const damages: object[] = [
    { v: 2 },
    { salt: record.salt.toUpperCase().replace('0', 'A') },
    { salt: record.salt.slice(2) },
    { hash: record.hash.slice(1) },
    { iterations: 999 },
    { iterations: '20000' },
    { length: 7 },
    { length: 4.5 },
  ];
  for (const damage of damages) expect(parseRecord({ ...record, ...damage })).toBeNull();
  for (const value of [null, 'text', 4, []]) expect(parseRecord(value)).toBeNull();
});

it('makes whoever guesses wait longer and longer, up to a quarter of an hour', () => {
  const waits: Record<number, string> = {};
  let tries: LockTries = NO_TRIES;
  // Each failure comes an hour after the last, longer than the longest wait, so a wait seen here
  // was begun by that very failure.
  for (let now = 1; tries.failures < 40; now += 3_600_000) {
    tries = afterFailure(tries, now);
    const left = waitLeft(tries, now);
    if (left > 0) waits[tries.failures] = waitWords(left);
  }
  const quarter = '15:00';
  // The wait doubles with each batch: 25 failures give 30 s × 2^4 = 8:00. At 30 it would be 16:00,
  // which the limit cuts to 15:00.
  const first = { 5: '0:30', 10: '1:00', 15: '2:00', 20: '4:00', 25: '8:00' };
  expect(waits).toEqual({ ...first, 30: quarter, 35: quarter, 40: quarter });
  expect([4, 5, 9].map((failures) => triesLeft({ failures, until: 0 }))).toEqual([1, 5, 1]);
  expect(waitLeft({ failures: 5, until: 7_200_000 }, 0)).toBe(900_000); // the clock was set back
  // A begun second counts as a whole one, so 61,001 ms reads 1:02 and the clock shows 0:00 only
  // when nothing is left.
  expect([61_001, 1, 0].map(waitWords)).toEqual(['1:02', '0:01', '0:00']);
});

it.each([
  [
    { failures: 3.7, until: -5 },
    { failures: 3, until: 0 },
  ],
  [{ failures: '9', until: null }, NO_TRIES],
  [null, NO_TRIES],
])('reads the stored count %j', (stored, count) => expect(parseTries(stored)).toEqual(count));

describe('a room that is open', () => {
  const app = (state: string, at: number): SessionEvent => ({ kind: 'app', state, at });
  const open = nextSession(COLD, { kind: 'unlock' });
  // In the third case the later events don't move awayAt from 0, so 31,000 ms have passed and the
  // room shuts. Counted from the second background event it would be 21,000 and stay open.
  it.each([
    ['stays so for half a minute away', [app('background', 0), app('active', 30_000)], true],
    ['is locked after more', [app('background', 0), app('active', 30_001)], false],
    [
      'counts from when the user left',
      [app('background', 0), app('inactive', 5_000), app('background', 10_000), app('active', 31_000)],
      false,
    ],
    ['stays so in front', [app('inactive', 0), app('active', 90_000)], true],
  ])('%s', (_what, events, unlocked) => expect(events.reduce(nextSession, open).unlocked).toBe(unlocked));
});

it.each([
  ['couple', false, 'lock'],
  [undefined, false, 'wait'],
  [undefined, true, 'open'],
  ['friends', false, 'open'],
])('a page of a room of the kind %s (rooms known: %s) is told to %s', (kind, areRoomsKnown, answer) => {
  expect(roomPageLock(kind, areRoomsKnown)).toBe(answer);
});
