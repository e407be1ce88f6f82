/*
 * Runs `keepAwake` with a mocked wake lock, where `held` contains the locks that nobody has
 * released yet.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { keepAwake } from './keepAwake';

afterEach(() => void vi.restoreAllMocks());

it('lets the screen turn off when it is released, also before the browser has answered', async () => {
  const held = new Set<object>();
  vi.spyOn(navigator.wakeLock, 'request').mockImplementation(async () => {
    const lock = { release: async () => void held.delete(lock) };
    held.add(lock);
    return lock as unknown as WakeLockSentinel;
  });
  // Released in the same tick, before the promise of the lock has settled, so the release has to
  // wait for it.
  keepAwake()();
  await vi.waitFor(() => expect(held.size).toBe(0));
  const release = keepAwake();
  await vi.waitFor(() => expect(held.size).toBe(1));
  held.clear(); // as browsers do when the page is hidden
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitFor(() => expect(held.size).toBe(1));
  release();
  await vi.waitFor(() => expect(held.size).toBe(0));
  // After the release, a visible page must not take a new lock.
  document.dispatchEvent(new Event('visibilitychange'));
  expect(held.size).toBe(0);
});
