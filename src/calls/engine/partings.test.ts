/*
 * Runs the partings on fake timers against a storage and a `tell` that are plain functions, and
 * checks what gets told, how often and when. Opening a second instance on the same storage plays
 * the restart of a killed app. The times matter: an ended call is told of after three seconds, and
 * a failed attempt is repeated later.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BackendError } from '@/backend/client/ask';
import type { CallState } from '../session/callState';
import { createPartings, type Parting } from './partings';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * With null the call never connected: `seconds` is 0 here, and `note` has to make null of it
 * again.
 */
const at = (seconds: number | null, phase: CallState['phase'] = 'connected', reason: string | null = null) =>
  ({ phase, reason, everConnected: seconds !== null, seconds: seconds ?? 0 }) as CallState;

/** A phone on which the app is opened, and killed by opening it again. */
function phone() {
  // Outlives each `open`, so a new instance learns of earlier calls only from this text.
  let text: string | null = null;
  const storage = { read: async () => text, write: async (_: string, next: string) => void (text = next) };
  const told: Parting[] = [];
  // `told` gets only what was accepted: a rejection set for one call replaces this body, so that
  // call counts but adds nothing.
  const tell = vi.fn<(left: Parting) => Promise<void>>(async (left) => void told.push(left));
  function open() {
    const partings = createPartings(storage, tell);
    partings.start();
    return partings;
  }
  return { open, tell, told };
}

it('tells at the next start that the phone has left the call in which the app was killed, once', async () => {
  const { open, tell, told } = phone();
  const first = open();
  // Noted are null, 0 and 16. 14 is less than 15 seconds after 0, and 20 less than 15 after 16, so
  // 16 is what the next start finds.
  for (const seconds of [null, 0, 14, 16, 20]) first.note('room', 'one', at(seconds));
  await vi.advanceTimersByTimeAsync(60_000);
  expect(told).toEqual([]);
  tell.mockRejectedValueOnce(new TypeError('fetch failed'));
  for (let start = 0; start < 2; start++) {
    open();
    await vi.advanceTimersByTimeAsync(1_500);
    expect(told).toEqual([{ key: 'room', device: 'one', seconds: 16 }]);
  }
});

it('tells of the end of a call once there is a network, but not while its people talk again', async () => {
  const { open, tell, told } = phone();
  const partings = open();
  // Lets `start` finish reading the storage before the first note.
  await vi.advanceTimersByTimeAsync(0);
  tell.mockRejectedValueOnce(new TypeError('fetch failed'));
  partings.note('room', 'one', at(7));
  partings.note('room', 'one', at(9, 'ended', 'failed'));
  await vi.advanceTimersByTimeAsync(3_000);
  expect([tell.mock.calls.length, told]).toEqual([1, []]);
  // Another device, but the same key: while `two` is open, the parting of `one` isn't due and
  // waits, however much time passes.
  partings.note('room', 'two', at(null, 'signalling'));
  await vi.advanceTimersByTimeAsync(60_000);
  expect(tell).toHaveBeenCalledTimes(1);
  partings.note('room', 'two', at(null, 'ended', 'elsewhere')); // another phone of the user has it
  await vi.advanceTimersByTimeAsync(3_000);
  expect(told).toEqual([
    { key: 'room', device: 'one', seconds: 9 },
    { key: 'room', device: 'two', seconds: null },
  ]);
});

it('tells again what a backend in trouble has not taken, and nothing that was refused', async () => {
  const { open, tell } = phone();
  const reported = vi.spyOn(console, 'error').mockReturnValue();
  open().note('room', 'one', at(7));
  await vi.advanceTimersByTimeAsync(0);
  // The 503 keeps the parting for another attempt. The 403 is a refusal, which removes it from the
  // storage too, so later starts find nothing: two calls in all.
  tell.mockRejectedValueOnce(new BackendError('no database', 'PGRST002', 503));
  tell.mockRejectedValueOnce(new BackendError('not_allowed', '42501', 403));
  for (let start = 0; start < 3; start++) {
    open();
    await vi.advanceTimersByTimeAsync(1_000);
  }
  expect(tell).toHaveBeenCalledTimes(2);
  reported.mockRestore();
});

it('tells nothing more once its user calls the same people again, or has left', async () => {
  const { open, tell } = phone();
  const partings = open();
  await vi.advanceTimersByTimeAsync(0);
  let answer = () => {};
  // Holds the first `tell` open, so that the pass stands in the middle of its loop when `three`
  // begins.
  tell.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
  for (const device of ['one', 'two']) {
    partings.note('room', device, at(7));
    partings.note('room', device, at(9, 'ended', 'hung-up'));
  }
  await vi.advanceTimersByTimeAsync(3_000);
  partings.note('room', 'three', at(null, 'signalling'));
  // The loop goes on to `two` and asks anew whether it is due; the open call `three` in the same
  // room forbids it.
  answer();
  await vi.advanceTimersByTimeAsync(3_000);
  expect(tell).toHaveBeenCalledTimes(1);
  partings.stop();
  // This note still sets a timer after `stop`, but the pass it starts finds nothing due.
  partings.note('room', 'three', at(null, 'ended', 'hung-up')); // by the farewell
  await vi.advanceTimersByTimeAsync(60_000);
  expect(tell).toHaveBeenCalledTimes(1);
});
