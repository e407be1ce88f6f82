/*
 * Checks pure functions with hand-written input: the readers that turn backend rows into rooms,
 * members and choices, the filters that sort rooms and connections by kind, and the sorting of
 * join refusals. The later tests share one list of four rooms and compare only ids. No backend
 * takes part.
 */
import { expect, it } from 'vitest';
import { joinRefusalOf } from './joinRefusal';
import { toLayerChoice, toMemberChoice, toRoom, toRoomMember, type RoomKind } from './room';
import { chatRows, groupsOutsideCouples, outsideCouples, roomsOutsideCouples } from './roomKinds';

it('reads a membership with its room, and none whose room did not come', () => {
  const membership = { id: 'm', role: 'host', is_admin: true };
  const room = { id: 'r', name: 'Sunday', kind: 'family' };
  const expected = { ...room, role: 'host', isAdmin: true, memberId: 'm' };
  expect(toRoom({ ...membership, constellations: { ...room, disappear_seconds: 86400 } })).toEqual({
    ...expected,
    disappearSeconds: 86400,
  });
  // A number that comes as text isn't converted: '30' reads as null, which means that messages
  // stay.
  expect(toRoom({ ...membership, constellations: { ...room, disappear_seconds: '30' } })).toEqual({
    ...expected,
    disappearSeconds: null,
  });
  // `toRoom` wraps the room in `Object()`, so null becomes an object without an id and the answer
  // is null instead of a crash.
  expect(toRoom({ ...membership, constellations: null })).toBeNull();
});

it('reads members and what they share', () => {
  const person = { member_id: 'm', user_id: 'u', display_name: 'Ada', hex_tone: 'teal', role: 'member', is_self: true };
  // The flag is the text 'false', which is truthy; only a real `true` counts. Flags that are
  // absent read as false too.
  expect(toRoomMember({ ...person, is_admin: 'false' })).toEqual({
    memberId: 'm',
    userId: 'u',
    name: 'Ada',
    tone: 'neutral',
    role: 'member',
    isSelf: true,
    isAdmin: false,
    isCreator: false,
    hasStarted: false,
  });
  const row = {
    constellation_id: 'r',
    share_place: true,
    share_battery: true,
    share_photo: true,
    battery_when_low: true,
  };
  const shares = { place: true, glow: false, activity: false, battery: true, exact: false };
  expect(toMemberChoice(row)).toEqual({ shares, batteryMode: 'low' });
  expect(toLayerChoice(row)).toEqual({ constellationId: 'r', ...shares, photo: true, blurAtHome: false });
});

/**
 * Each room's id equals its kind, so the ids expected below can be read as kinds.
 */
const rooms = (['friends', 'family', 'couple', 'direct'] as RoomKind[]).map((kind) => ({ id: kind, kind }));
const idsOf = (items: { id: string }[]) => items.map(({ id }) => id);

it('sorts rooms by kind', () => {
  expect(idsOf(roomsOutsideCouples(rooms))).toEqual(['friends', 'family', 'direct']);
  expect(idsOf(groupsOutsideCouples(rooms))).toEqual(['friends', 'family']);
});

it('keeps what belongs to a couple apart, and what belongs to no room in', () => {
  // Only an id known to be a couple's room is dropped. With no rooms read, even 'couple' stays in.
  const items = ['couple', 'friends', null, 'elsewhere'];
  expect(outsideCouples(items, (id) => id, rooms)).toEqual(['friends', null, 'elsewhere']);
  expect(outsideCouples(items, (id) => id, [])).toEqual(items);
});

it('has a chat for each accepted connection, also while its room is still being read', () => {
  // 'unread' isn't among the rooms, so it counts as direct and 'b' stays. 'c' is a couple's, 'd'
  // has no room and 'e' isn't accepted.
  const connections = [
    { id: 'a', status: 'accepted', roomId: 'direct' },
    { id: 'b', status: 'accepted', roomId: 'unread' },
    { id: 'c', status: 'accepted', roomId: 'couple' },
    { id: 'd', status: 'accepted', roomId: null },
    { id: 'e', status: 'pending', roomId: 'direct' },
  ];
  expect(idsOf(chatRows(connections, rooms))).toEqual(['a', 'b']);
});

// The code alone can't decide: '42501' stands beside both 'unknown' and 'signed-out', and 'P0001'
// beside three different answers.
it.each([
  ['ALREADY_IN_A_COUPLE', 'P0001', 'in-a-couple'],
  ['no such code', '42501', 'unknown'],
  ['this code has expired or is used up', 'P0001', 'expired'],
  ['constellation_full', undefined, 'full'],
  ['not signed in', 'P0001', 'signed-out'],
  ['not_allowed', '42501', 'signed-out'],
  ['', '42883', 'error'],
])('sorts the refusal "%s" with the code %s as %s', (message, code, why) => {
  expect(joinRefusalOf(message, code)).toBe(why);
});
