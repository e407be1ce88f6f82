/*
 * Checks with fake timers and a scripted library when the microphone service starts and stops.
 * `turn` moves the app to the front or behind and calls the listeners, while `runs` tells whether
 * the service lives. Both tests share the state of the module under test, so each closes every
 * microphone that it opens.
 */
import { createRequire } from 'node:module';
import { expect, it, vi } from 'vitest';
import { keepHeard } from './microphoneService';

const front = vi.hoisted(() => ({ isIn: false, turn: new Set<() => void>() }));
vi.mock('../background/foreground', () => ({
  isInFront: () => front.isIn,
  onFrontChange(listener: () => void) {
    front.turn.add(listener);
    return () => front.turn.delete(listener);
  },
}));

/** Whether the service runs. Android refuses to start one for an app that isn't in front. */
let runs = false;
/** What the phone still has the app do for it. The library begins it half a second later the first time. */
let task: Promise<void> | undefined;
let work = async () => {};
const service = {
  registerForegroundService: (wanted: typeof work) => void (work = wanted),
  createChannel: async () => {},
  async displayNotification() {
    if (!front.isIn) throw new Error('not in front');
    runs = true;
    // In the first test the microphone closes after 100 ms, so this task begins when the service
    // was already told to stop, and has to settle at once.
    setTimeout(() => (task = work()), 500);
  },
  stopForegroundService: async () => void (runs = false),
};
const { cache, resolve } = createRequire(import.meta.url);
const library = { default: service, AndroidImportance: {} };
cache[resolve('react-native-notify-kit')] = { exports: library, loaded: true } as unknown as NodeJS.Module;

async function turn(isIn: boolean) {
  front.isIn = isIn;
  for (const listener of front.turn) listener();
  await vi.advanceTimersByTimeAsync(1_000);
}

it('leaves nothing behind when a microphone is closed at once', async () => {
  vi.useFakeTimers();
  front.isIn = true;
  const close = keepHeard();
  await vi.advanceTimersByTimeAsync(100);
  close();
  await vi.advanceTimersByTimeAsync(2_000);
  expect(runs).toBe(false);
  // Hangs until the test times out if the task's promise is never resolved.
  await task;
});

it('begins in front alone, and lasts behind other apps until the last microphone is closed', async () => {
  vi.useFakeTimers();
  const call = keepHeard();
  // `front.isIn` is still true from the test before, but `turn` sets it to false before the queued
  // start reads it.
  await turn(false);
  expect(runs).toBe(false);
  await turn(true);
  const game = keepHeard();
  await turn(false);
  expect(runs).toBe(true);
  call();
  await turn(false);
  expect(runs).toBe(true);
  game();
  await turn(false);
  // A size of 0 shows that both releases also took their front listeners away.
  expect([runs, front.turn.size]).toEqual([false, 0]);
});
