/*
 * Runs the movement watches as two people, Ada and Noor, who share one room. `withPeople` gives
 * each of them the functions of the imported modules, so a call says who makes it. The room and
 * Ada's membership id have file scope, so they are made once and shared by the tests.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./movementWatches')),
  ...(await import('./travelTimes')),
  ...(await import('@/rooms/sharing')),
}))
  .extend('home', { scope: 'file' }, ({ backend, ada, noor }) => room(backend.db, 'friends', [ada, noor]))
  .extend('adaHere', { scope: 'file' }, ({ ada, home }) => home.member[ada.id] ?? '');

it('watches only who shares their exact place, and lets them see and end it', async ({ ada, noor, home, adaHere }) => {
  await expect(noor.setWatching(adaHere, true)).rejects.toThrow('not_sharing_exact');
  // A watch needs the subject's exact layer: the same call by Noor is refused before this and
  // succeeds after it.
  await ada.setMyLayer(home.id, 'exact', true);
  expect(await noor.setWatching(adaHere, true)).toBe(true);
  expect(await noor.isWatching(adaHere)).toBe(true);
  expect(await ada.isWatching(adaHere)).toBe(false);
  expect(await ada.watchersOf(adaHere)).toEqual([noor.id]);
  await ada.stopWatcher(adaHere, noor.id);
  expect(await noor.isWatching(adaHere)).toBe(false);
});

// Noor never turns on an exact layer in this file, so the refusal is about the one who asks.
it('learns from the backend why there are no travel times', async ({ noor, home, adaHere }) => {
  expect(await noor.travelTimes(home.id, adaHere)).toEqual({ ok: false, problem: 'you_are_not_sharing' });
});

it.for<[string[], string | null]>([
  [[], null],
  [['Noor'], 'Noor gets an alert when you start or stop moving.'],
  [['Noor', 'Sam'], 'Noor and Sam get an alert when you start or stop moving.'],
  [['Noor', 'Sam', 'Mia'], 'Noor, Sam and Mia get an alert when you start or stop moving.'],
])('tells the watched of %o', ([names, line], { ada }) => {
  expect(ada.watchersLine(names)).toBe(line);
});
