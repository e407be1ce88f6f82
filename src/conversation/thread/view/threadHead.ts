import type { RoomKind, RoomPerson } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';

export type ThreadHeader = {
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
  const isForTwo = room !== undefined && (isDirect(room) || room.kind === 'couple');
  if (person && others.length === 1 && isForTwo) return { title: person.name, person, others };
  return { title: room?.name || 'Circle', person: null, others };
}

/** "The Smiths" stands in the middle of a sentence there. */
export const placeholderFor = (title: string): string => `Message ${title.replace(/^The /, 'the ')}`;
