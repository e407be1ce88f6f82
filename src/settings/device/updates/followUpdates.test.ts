/*
 * Drives `followUpdates` with a fake clock, a fake update service and a `phone` object whose
 * fields the tests change as they go. `turn` plays the system's part and reports the app leaving
 * or coming to the front. The order of `service.calls` then tells what was looked for, fetched or
 * restarted.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fakeUpdates } from '@/platform/background/updates.fake';
import { followUpdates } from './followUpdates';

const MINUTE = 60_000;

/**
 * Set when `followUpdates` subscribes, so it can be used only after the setup has run.
 */
let turn: (inFront: boolean) => void;
let phone: { online: boolean | null; busy: boolean; inFront: boolean };
let service: ReturnType<typeof fakeUpdates>;
let release: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  phone = { online: true, busy: false, inFront: true };
  service = fakeUpdates();
  const { module } = service;
  release = followUpdates({
    updates: module,
    isConnected: async () => phone.online,
    isInFront: () => phone.inFront,
    onFrontChange(listener) {
      turn = (inFront) => {
        phone.inFront = inFront;
        listener(inFront);
      };
      return () => {};
    },
    isBusy: () => phone.busy,
    restart: module.restart,
  });
});
afterEach(() => {
  release();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
async function away(ms: number) {
  turn(false);
  await pass(ms);
  turn(true);
  // Lets the promises started by the return settle before the test goes on.
  await pass(0);
}

// The return after nine minutes is too early. At ten the phone is offline, and a skipped check
// does not move the clock, so the return one second later looks at once instead of ten minutes on.
it('looks after ten minutes and not before, and tries again soon when it was offline', async () => {
  await pass(5 * MINUTE);
  await away(4 * MINUTE);
  expect(service.calls).toEqual([]);
  phone.online = false;
  await pass(MINUTE);
  expect(service.calls).toEqual([]);
  phone.online = true;
  service.service.check = async () => true;
  await away(1_000);
  expect(service.calls).toEqual(['check', 'fetch']);
});

// The check at ten minutes fetches the update. An absence of 59,999 ms is one short of the limit;
// the next, of 60,000 ms, restarts.
it('restarts once the user has been away for a minute', async () => {
  service.service.check = async () => true;
  await pass(10 * MINUTE);
  await away(MINUTE - 1);
  expect(service.calls).not.toContain('restart');
  await away(MINUTE);
  expect(service.calls).toContain('restart');
});

// Each of the three absences lasts two minutes, long enough to restart, so only the busy state or
// the missing network can prevent it.
it('leaves alone what was going on when the user left, or is when they return, and a phone without a network', async () => {
  service.service.check = async () => true;
  await pass(10 * MINUTE);
  phone.busy = true;
  turn(false);
  await pass(2 * MINUTE);
  phone.busy = false; // the photo has just been chosen
  turn(true);
  await pass(0);
  turn(false);
  await pass(2 * MINUTE);
  phone.busy = true; // a call comes in
  turn(true);
  await pass(0);
  phone.busy = false;
  phone.online = false;
  await away(2 * MINUTE);
  expect(service.calls).not.toContain('restart');
});

// The check from minute 10 is given up at minute 11, which lets the beat at minute 20 start
// another. Without that limit the first would block all later ones.
it('gives a check that never ends a minute', async () => {
  service.service.check = () => new Promise(() => {});
  await pass(20 * MINUTE);
  expect(service.calls).toEqual(['check', 'check']);
});
