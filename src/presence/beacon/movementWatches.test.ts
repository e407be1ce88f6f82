import { afterAll, beforeAll, expect, it } from 'vitest';
import { arrive } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

const modules = async () => ({
  ...(await import('./movementWatches')),
  ...(await import('./travelTimes')),
  ...(await import('@/rooms/members')),
  ...(await import('@/rooms/roomsData')),
  ...(await import('@/rooms/sharing')),
});

let backend: Backend;
let ada: Awaited<ReturnType<typeof arrive<Awaited<ReturnType<typeof modules>>>>>;
let noor: typeof ada;
let room: string;
let adaHere: string;

beforeAll(async () => {
  backend = await startBackend();
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  const consent = { place: true, glow: true, activity: true, battery: true };
  room = (await ada.createRoom('Home', 'friends', consent)).id;
  await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [room, noor.id]);
  adaHere = (await ada.roomPeople(room)).find(({ isSelf }) => isSelf)?.memberId ?? '';
});
afterAll(async () => {
  for (const person of [ada, noor]) await person?.leave();
  await backend.close();
});

it('watches only who shares their exact place, and lets them see and end it', async () => {
  await expect(noor.setWatching(adaHere, true)).rejects.toThrow('not_sharing_exact');
  await ada.setMyLayer(room, 'exact', true);
  expect(await noor.setWatching(adaHere, true)).toBe(true);
  expect(await noor.isWatching(adaHere)).toBe(true);
  expect(await ada.isWatching(adaHere)).toBe(false);
  expect(await ada.watchersOf(adaHere)).toEqual([noor.id]);
  await ada.stopWatcher(adaHere, noor.id);
  expect(await noor.isWatching(adaHere)).toBe(false);
});

it('learns from the backend why there are no travel times', async () => {
  expect(await noor.travelTimes(room, adaHere)).toEqual({ ok: false, problem: 'you_are_not_sharing' });
});

it.each([
  [[], null],
  [['Noor'], 'Noor gets an alert when you start or stop moving.'],
  [['Noor', 'Sam'], 'Noor and Sam get an alert when you start or stop moving.'],
  [['Noor', 'Sam', 'Mia'], 'Noor, Sam and Mia get an alert when you start or stop moving.'],
])('tells the watched of %o', (names, line) => {
  expect(ada.watchersLine(names)).toBe(line);
});
