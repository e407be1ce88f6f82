/*
 * Makes a list of a room's people that marks those who came after the first read that succeeded.
 */
import type { RoomPerson } from '@/rooms/room';
import { createFreshList } from '../freshList';

type Arrival = RoomPerson & {
  /** Has come since the first read. */
  isNew: boolean;
};

export function createArrivals(read: () => Promise<RoomPerson[]>) {
  let first: ReadonlySet<string> | undefined;
  const readMarked = async (): Promise<Arrival[]> => {
    const people = await read();
    // Reached only when `read` has resolved, so a failed read does not settle who was there first.
    const known = (first ??= new Set(people.map(({ memberId }) => memberId)));
    return people.map((person) => ({ ...person, isNew: !person.isSelf && !known.has(person.memberId) }));
  };
  return createFreshList(readMarked, 'invite.people');
}
