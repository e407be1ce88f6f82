/*
 * Checks the title and the placeholder of a chat together, as the placeholder is built from the
 * other person's name if there is one, else from the room's.
 */
import { expect, it } from 'vitest';
import type { RoomKind, RoomPerson } from '@/rooms/room';
import { headerOf, placeholderFor } from './threadHeader';

const person = (name: string, isSelf = false): RoomPerson => ({
  memberId: name,
  userId: name,
  name,
  tone: 'sage',
  role: 'member',
  isSelf,
});
const [ada, noor] = [person('Ada', true), person('Noor')];

// The third row has two people like the first, so only the kind `friends` keeps Noor out of its
// title.
it.each<[string, RoomKind, string, RoomPerson[], string, string]>([
  ['the other one, where only two talk', 'direct', '', [ada, noor], 'Noor', 'Message Noor'],
  ['nobody, before that one is known', 'direct', '', [], 'Chat', 'Message'],
  ['the circle, however few are in it', 'friends', 'The Smiths', [ada, noor], 'The Smiths', 'Message the Smiths'],
])('names a chat after %s', (_, kind, name, people, title, placeholder) => {
  const header = headerOf({ kind, name }, people);
  expect([header.title, placeholderFor(header.person?.name ?? name)]).toEqual([title, placeholder]);
});
