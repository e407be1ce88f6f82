import { expect, it } from 'vitest';
import type { RoomKind } from '@/rooms/room';
import { answersBusy, busyNotice } from './busy';
import { addPlan, addable, fits, followsUpgrade, yieldsTo } from './mesh';

it.each<['direct' | 'group', RoomKind | undefined, string]>([
  ['group', undefined, 'ring'],
  ['direct', 'direct', 'none'],
  ['direct', 'couple', 'none'],
  ['direct', undefined, 'none'],
  ['direct', 'friends', 'upgrade'],
])('adds people to a %s call in a %s room by "%s"', (mode, kind, plan) => {
  expect(addPlan(mode, kind)).toBe(plan);
});

it('offers whoever is not there yet, as far as the call holds them', () => {
  const members = ['me', 'ada', 'noor', 'sam', 'eve'].map((userId) => ({
    userId,
    name: userId,
    isSelf: userId === 'me',
    joinedAt: 0,
  }));
  const call = { members, me: 'me', blocked: ['eve'], onCall: ['ada', 'ada'], video: true };
  const people = ['noor', 'sam'].map((userId) => ({ userId, name: userId }));
  expect(addable(call)).toEqual({ people, room: 2 });
  expect(addable({ ...call, video: false }).room).toBe(6);
  expect(addable({ ...call, onCall: ['a', 'b', 'c', 'd'] }).room).toBe(0);
  expect([fits(2, 1, true), fits(2, 2, true), fits(6, 1, false), fits(7, 1, false)]).toEqual([
    true,
    false,
    true,
    false,
  ]);
});

const me = { userId: 'me', name: 'Me' };
const ring = { mode: 'group', roomId: 'room', userId: 'ada', upgrade: 'dm:ada:me', people: [null, me] };
const call = { mode: 'direct', directKey: 'dm:ada:me', peers: ['ada'], roomId: 'room', me: 'me' };

it('moves into the circle only with whom the user talks to, and only in their room', () => {
  expect(followsUpgrade(ring, call)).toBe(true);
  const others: [object, object][] = [
    [{ upgrade: 'dm:eve:me' }, {}],
    [{ upgrade: undefined }, {}],
    [{ people: [] }, {}],
    [{ people: null }, {}],
    [{ mode: 'direct' }, {}],
    [{ roomId: 'another' }, {}],
    [{}, { mode: 'group' }],
    [{}, { peers: ['noor'] }],
  ];
  for (const [odd, oddCall] of others) expect(followsUpgrade({ ...ring, ...odd }, { ...call, ...oddCall })).toBe(false);
  expect([yieldsTo('10', '9'), yieldsTo('9', '10')]).toEqual([true, false]);
});

it('is busy in another call, and says so', () => {
  expect([answersBusy('a', 'b'), answersBusy('a', 'a'), answersBusy('a', null)]).toEqual([true, false, false]);
  expect([' Noor ', '  '].map(busyNotice)).toEqual(['Noor is on another call', 'They are on another call']);
});
