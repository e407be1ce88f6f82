/*
 * Checks that stored lists survive a round trip, and that odd ones are repaired or dropped entry
 * by entry instead of failing as a whole.
 */
import { expect, it } from 'vitest';
import type { Connection } from './people/connection';
import type { Room } from './room';
import { readConnections, readRooms } from './storedRooms';

const room: Room = {
  id: 'home',
  name: 'Home',
  kind: 'family',
  role: 'host',
  isAdmin: true,
  memberId: 'm',
  disappearSeconds: 86_400,
};
const connection: Connection = {
  id: 'c',
  userId: 'noor',
  name: 'Noor',
  tone: 'rose',
  status: 'accepted',
  incoming: true,
  roomId: 'r',
  memberId: 'm',
};
it('gives lists back as they were', () => {
  // Going through JSON gives plain data of unknown type, as storage would.
  const lists: unknown[][] = JSON.parse(JSON.stringify([[room], [connection]]));
  expect([readRooms(lists[0]), readConnections(lists[1])]).toEqual([[room], [connection]]);
});

it('reads what other versions of the app have stored', () => {
  // Only the first entry has both ids. The null and the 7 become objects without fields and are
  // dropped like 'lost'.
  expect(readRooms([{ id: 'home', memberId: 'm', kind: 'tribe', isAdmin: 1 }, { id: 'lost' }, null, 7])).toEqual([
    { id: 'home', name: '', kind: 'friends', role: '', isAdmin: false, memberId: 'm', disappearSeconds: null },
  ]);
  expect(readConnections([{ id: 'c', userId: 'noor', tone: {} }, { id: 'c' }])).toEqual([
    { ...connection, name: '', tone: 'neutral', status: 'pending', incoming: false, roomId: null, memberId: null },
  ]);
  // What is no array gives null, which stays distinct from an empty list.
  expect([readRooms(null), readRooms({ 0: room }), readConnections('noor')]).toEqual([null, null, null]);
});
