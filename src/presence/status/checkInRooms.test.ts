/*
 * Checks which check-ins a kind of room offers, and which rooms the composer lists and starts
 * with, depending on the room it was opened from.
 */
import { expect, it } from 'vitest';
import type { Room, RoomKind } from '@/rooms/room';
import { checkInsFor, composerRooms } from './checkInRooms';

/**
 * The id equals the kind, so 'family' below names both a room and its kind.
 */
const room = (kind: RoomKind): Room => ({
  id: kind,
  name: kind,
  kind,
  role: 'member',
  isAdmin: false,
  memberId: 'm1',
  disappearSeconds: null,
});
const [couple, direct, friends, family] = (['couple', 'direct', 'friends', 'family'] as const).map(room) as [
  Room,
  Room,
  Room,
  Room,
];

it('asks only a partner to come home', () => {
  expect(checkInsFor('couple')).toContain('come_home');
  expect(checkInsFor('direct')).toEqual(['home_safe', 'free_to_talk', 'thinking_of_you']);
});

it('offers the circles, unless it was opened for the couple', () => {
  const rooms = [couple, direct, friends, family];
  const groups = { toCouple: false, rooms: [friends, family] };
  expect(composerRooms(rooms, 'couple')).toEqual({ toCouple: true });
  expect(composerRooms(rooms, 'family')).toEqual({ ...groups, start: family });
  // Without a connection to name the other person, a direct room isn't offered and the start falls
  // back to the first circle.
  expect(composerRooms(rooms, 'direct')).toEqual({ ...groups, start: friends });
  expect(composerRooms([couple], null)).toEqual({ toCouple: false, rooms: [], start: null });

  const jo = { roomId: 'direct', name: 'Jo' };
  // The connection's name replaces the room's own, so 'direct' is listed as 'Jo'.
  const line = { ...direct, name: 'Jo' };
  expect(composerRooms([direct], 'direct', [jo])).toEqual({ toCouple: false, rooms: [line], start: line });
  // A connection counts only if its room is the one opened; here Jo changes nothing.
  expect(composerRooms(rooms, 'family', [jo])).toEqual({ ...groups, start: family });
});
