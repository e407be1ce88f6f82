/*
 * Checks the order of picture changes against a small imitation of the server, in which `shown` is
 * the current picture and `files` is what is stored. It goes through a failure, two overlapping
 * uploads and a removal.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createStore } from '@/store';
import { createMyPicture } from './myPicture';

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

it('keeps the last of two pictures and its file alone, and forgets an earlier failure', async () => {
  const files = new Set(['old']);
  const problem = createStore<string | null>(null);
  let shown: string | null = 'old';
  let isOffline = true;
  async function replace(next: string | null, old: string | null | undefined, takes: number) {
    if (isOffline) throw new Error('offline');
    if (next) files.add(next);
    await new Promise((resolve) => setTimeout(resolve, takes));
    shown = next;
    files.delete(old ?? '');
  }
  const picture = createMyPicture(
    {
      async setMyPhoto(file, old) {
        // The first upload is the slower one, 20 ms against 1. Run side by side, "small" would
        // finish first and "large" would wrongly stay.
        await replace(file, old, file === 'large' ? 20 : 1);
        return file;
      },
      clearMyPhoto: (old) => replace(null, old, 1),
      refreshProfile: async () => {},
    },
    problem,
  );
  await picture.set('large', 'old');
  expect(problem.get()).toBe("Your photo didn't upload. Your profile picture hasn't changed. Try again.");

  isOffline = false;
  const both = [picture.set('large', 'old'), picture.set('small', 'old')];
  // Checked before anything is awaited: the old failure is gone at once and both changes are
  // counted, though only one is running.
  expect([problem.get(), picture.busy.get()]).toEqual([null, 2]);
  await Promise.all(both);
  // Both calls named "old", yet "large" is gone too, so the second must have replaced the path
  // left by the first.
  expect([shown, [...files], picture.busy.get()]).toEqual(['small', ['small'], 0]);
  await picture.clear('old'); // the profile on screen may be late
  expect([shown, [...files]]).toEqual([null, []]);
});
