/*
 * Drives createMovementAlerts with a fake read and set whose promises the test settles by hand, in
 * an order of its choosing. That makes it possible to let an old read arrive after a newer change,
 * and to fail a save.
 */
import { expect, it, vi } from 'vitest';
import type { isWatching, setWatching } from '@/presence/beacon/movementWatches';
import { createMovementAlerts } from './movementAlerts';

/**
 * A timer runs after the pending promise callbacks, so the state is final by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

function open() {
  // Shared by read and set in the order of the calls: after start and turn, 0 is the read and 1
  // the save.
  const answers: { resolve(on: boolean): void; reject(error: Error): void }[] = [];
  const answer = () => new Promise<boolean>((resolve, reject) => answers.push({ resolve, reject }));
  const read = vi.fn<typeof isWatching>(answer);
  const set = vi.fn<typeof setWatching>(answer);
  return { ...createMovementAlerts('noor', { read, set }), read, set, answers };
}

it('saves one change at a time, and goes by what the backend answers', async () => {
  const { state, start, turn, set, answers } = open();
  start();
  void turn(true, 'Noor');
  void turn(false, 'Noor');
  // The second turn is dropped while the first is saving, and the switch already shows true before
  // any answer.
  expect([set.mock.calls, state.get().on]).toEqual([[['noor', true]], true]);
  answers[1]?.resolve(true);
  answers[0]?.resolve(false); // the read began before
  await settle();
  expect(state.get()).toEqual({ on: true, problem: null });
});

it.each([
  ['not_sharing_exact', "Noor isn't sharing their exact location here right now."],
  ['Failed to fetch', "That didn't save. Try again."],
])('turns back when the change fails with "%s"', async (message, problem) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { state, turn, answers } = open();
  void turn(true, 'Noor');
  answers[0]?.reject(new Error(message));
  await settle();
  expect(state.get()).toEqual({ on: false, problem });
});
