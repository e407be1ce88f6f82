import type { RoomKind, RoomPerson } from '@/rooms/room';
import { isGroup } from '@/rooms/roomKinds';

type ThreadHeader = {
  title: string;
  /** The other one, in a room for two. */
  person: RoomPerson | null;
  others: readonly RoomPerson[];
};

/** Whose chat it is: one person's where only two talk, else the circle's. */
export function headerOf(
  room: { name: string; kind: RoomKind } | undefined,
  people: readonly RoomPerson[],
): ThreadHeader {
  const others = people.filter(({ isSelf }) => !isSelf);
  const [person] = others;
  const isForTwo = room !== undefined && !isGroup(room);
  if (person && others.length === 1 && isForTwo) return { title: person.name, person, others };
  return { title: room?.name || (isForTwo ? 'Chat' : 'Circle'), person: null, others };
}

/** "The Smiths" stands in the middle of a sentence there. A room for two has no name until the other one is known. */
export const placeholderFor = (name: string): string => `Message ${name.replace(/^The /, 'the ')}`.trim();
