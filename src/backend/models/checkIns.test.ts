import { expect, it } from 'vitest';
import { answersLine, checkInLine, checkInsFor, composerRooms, flareAnswerLabel } from './checkIns';
import type { Room, RoomKind } from './room';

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

it('words the answers', () => {
  expect(answersLine('home_safe')).toBe("I'm home · On my way · Not yet");
  expect(answersLine('thinking_of_you')).toBe('No reply needed');
  expect(flareAnswerLabel('toString')).toBe('toString');
});

it('says why a check-in did not arrive', () => {
  const failed = { memberId: 'm1', ok: false, message: '' } as const;
  expect(checkInLine({ memberId: 'm1', ok: true }, 'Maya')).toBe('Sent.');
  expect(checkInLine({ ...failed, why: 'budget' }, 'Maya')).toMatch(/^Maya hasn't answered your last 2 check-ins/);
  expect(checkInLine({ ...failed, why: 'error' }, 'Maya')).toBe(checkInLine(null, 'Maya'));
});

it('offers the circles, unless it was opened for the couple', () => {
  const rooms = [couple, direct, friends, family];
  const groups = { toCouple: false, rooms: [friends, family] };
  expect(composerRooms(rooms, 'couple')).toEqual({ toCouple: true });
  expect(composerRooms(rooms, 'family')).toEqual({ ...groups, start: family });
  expect(composerRooms(rooms, 'direct')).toEqual({ ...groups, start: friends });
  expect(composerRooms([couple], null)).toEqual({ toCouple: false, rooms: [], start: null });
});
