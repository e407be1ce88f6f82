/*
 * Feeds one mixed set of rooms, connections and last messages to `homeChatList` and checks which
 * chats remain, in what order and with what fallback.
 */
import { expect, it } from 'vitest';
import { toUnreadRow } from '@/backend/models/unread';
import type { Connection } from '@/rooms/people/connection';
import type { Room } from '@/rooms/room';
import { homeChatList } from './homeChatList';

const room = (id: string, kind: Room['kind'], isAdmin = false) => ({ id, name: id, kind, isAdmin }) as Room;
/**
 * The id differs from the room's, so a list that mixed the two up would fail.
 */
const friend = (roomId: string | null, status = 'accepted') =>
  ({ id: `${roomId}!`, name: 'Noor', roomId, status }) as Connection;

it('puts the chats first in which something was said last, and leaves couples out', () => {
  const rooms = [room('us', 'couple'), room('family', 'family', true), room('club', 'friends'), room('noor', 'direct')];
  // The one without a room and the one still pending must drop out, while `new` stays although no
  // room of that id is given.
  const connections = [friend('noor'), friend('new'), friend(null), friend('asked', 'pending')];
  const said = (roomId: string, at: string) => [roomId, toUnreadRow({ room_id: roomId, last_at: at })] as const;
  // The couple has the latest message, so it would come first if it were let in. `new` and
  // `family` have none and therefore end the list, direct chats before groups.
  const summaries = new Map([said('us', '2026-05-03T00:00:00Z'), said('club', '2026-05-01T00:00:00Z')]);
  const chats = homeChatList(connections, rooms, new Map([...summaries, said('noor', '2026-05-02T00:00:00Z')]));
  expect(chats.map(({ roomId, fallback }) => [roomId, fallback])).toEqual([
    ['noor', 'No messages yet'],
    ['club', "You're in this group"],
    ['new', 'No messages yet'],
    ['family', "You're the admin"],
  ]);
});
