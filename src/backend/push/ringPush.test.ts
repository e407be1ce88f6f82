/*
 * Checks the decisions about a call push one by one, with plain values and no phone or backend.
 * They run from reading the push as a ring, through where it goes and when it rings in the app, to
 * the texts for the native screen and the answer that ends the ring. One valid push serves as the
 * base, and the tables change a few of its fields per row.
 */
import { expect, it } from 'vitest';
import {
  directKey,
  groupKey,
  nativeRingData,
  outcomeAction,
  pushRingAction,
  pushRoute,
  ringFromPush,
} from './ringPush';

const me = '00000000-0000-4000-8000-000000000001';
const ada = '00000000-0000-4000-8000-00000000000a';
const noor = '00000000-0000-4000-8000-00000000000b';
const roomId = '00000000-0000-4000-8000-0000000000ff';
const callKey = directKey(me, ada);
const call = { kind: 'call', roomId, from: ada, mode: 'direct', callKey, media: 'video', ringId: 'ring-1', who: 'Ada' };

it('rings for the call that a push stands for', () => {
  expect(ringFromPush(call, me)).toEqual({
    roomId,
    wire: {
      kind: 'ring',
      ringId: 'ring-1',
      userId: ada,
      name: 'Ada',
      callKind: 'video',
      mode: 'direct',
      to: [me],
      callKey,
      people: [],
    },
  });
  // The key is the same in either order, so caller and called arrive at one key for their call.
  expect(directKey(ada, me)).toBe(callKey);
});

// Each row gives the fields that replace those of the valid push, and what the ring then holds. A
// caller of 201 characters gives way to the sender, and a name of 81 to the title. A ring id that
// is missing or begins with "push:" is replaced by one built from caller and call key.
it.each<[string, object, object]>([
  ['the sender in place of an odd caller', { from: 'x'.repeat(201), sender: ada }, { userId: ada }],
  ['an id of its own when there is none', { ringId: undefined }, { ringId: `push:${ada}:${callKey}` }],
  ['an id of its own for one that a push made up', { ringId: 'push:mine' }, { ringId: `push:${ada}:${callKey}` }],
  ['the title when the name is too long', { who: 'x'.repeat(81), title: 'Ada L.' }, { name: 'Ada L.' }],
  ['somebody without a name', { who: '', title: 7 }, { name: 'Someone' }],
  ['a sound call for unknown media', { media: 'smoke' }, { callKind: 'audio' }],
  ["a room's call", { mode: 'group', callKey: groupKey(roomId) }, { mode: 'group', callKey: groupKey(roomId) }],
])('reads %s', (_, odd, wire) => {
  // Compares only the fields that the row names.
  expect(ringFromPush({ ...call, ...odd }, me)?.wire).toMatchObject(wire);
});

// The rows with this user or 'ada' as the caller build a key to match, so that it is the caller
// that gets them refused and not a key for another pair.
it.each<[string, unknown]>([
  ["another pair's key", { ...call, callKey: directKey(ada, noor) }],
  ["another room's key", { ...call, mode: 'group', callKey: groupKey(noor) }],
  ['a direct key for the room', { ...call, mode: 'group' }],
  ['a call from this user', { ...call, from: me, callKey: directKey(me, me) }],
  ['a caller that is no id', { ...call, from: 'ada', callKey: directKey(me, 'ada') }],
  ['a sender that is too long', { ...call, from: undefined, sender: 'x'.repeat(201) }],
  ['a room that is no id', { ...call, roomId: `${roomId} ` }],
  ['an unknown mode', { ...call, mode: 'party' }],
  ['a message', { ...call, kind: 'message' }],
  ['a text', 'call'],
  ['nothing', null],
])('refuses %s', (_, data) => {
  expect(ringFromPush(data, me)).toBeNull();
});

it('sends a push where it can ring', () => {
  const ring = { kind: 'ring', active: false, finished: false } as const;
  expect(pushRoute(ring)).toBe('native-ring');
  expect(pushRoute({ ...ring, finished: true })).toBe('drop');
  // A finished ring is dropped only while the app is not active; an active app still gets it.
  expect(pushRoute({ ...ring, finished: true, active: true })).toBe('app');
  // A cancel keeps its own route whatever the two flags say, whereas a push of no known kind is
  // dropped even in an active app.
  expect(pushRoute({ ...ring, kind: 'cancel', finished: true, active: true })).toBe('cancel');
  expect(pushRoute({ ...ring, kind: null, active: true })).toBe('drop');

  const inApp = { finished: false, ringingThis: false, lineStatus: 'joined' } as const;
  expect(pushRingAction(inApp)).toBe('wait');
  expect(pushRingAction({ ...inApp, lineStatus: 'retrying' })).toBe('now');
  // A call that rings already is dropped, even with no line status at all.
  expect(pushRingAction({ ...inApp, lineStatus: null, ringingThis: true })).toBe('drop');
});

it("gives the phone's ring screen only texts that it can show", () => {
  // The empty caller gives way to the sender. The line of 2049 characters, the photo that is a
  // number, the colour with a 'g' in it and the secret mark are all left out of the result.
  const odd = { from: '', sender: ada, line: 'x'.repeat(2049), photo: 7, colour: '#12345g', secret: '1' };
  const { kind, mode, media, ringId, who } = call;
  expect(nativeRingData({ ...call, ...odd })).toEqual({ kind, roomId, callKey, mode, media, from: ada, ringId, who });
  expect(nativeRingData({ colour: '#A1b2C3' })).toEqual({ colour: '#A1b2C3' });
  expect(nativeRingData(undefined)).toEqual({});
});

it("lets one answer end a one-to-one ring, and a room's only when it is a yes", () => {
  // With all three set, the order of precedence shows: a refusal comes first in a one-to-one call,
  // while in a room the yes does.
  const all = { declined: true, answered: true, ended: true };
  expect(outcomeAction(all, 'direct')).toBe('declined');
  expect(outcomeAction(all, 'group')).toBe('answered');
  expect(outcomeAction({ ended: true }, 'direct')).toBe('over');
  // In a room, one person's no leaves the ring going for the others, even together with an end.
  expect(outcomeAction({ declined: true, ended: true }, 'group')).toBe('keep');
  expect(outcomeAction(null, 'direct')).toBe('keep');
});
