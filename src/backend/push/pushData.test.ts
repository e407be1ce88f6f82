/*
 * Checks how a push is unpacked from what the phone hands over, how its title is put together and
 * which notifications belong to a chat.
 */
import { expect, it } from 'vitest';
import { chatNotificationIds, chatPushTitle, pushData } from './pushData';

const push = { kind: 'message', roomId: 'r1' };
const packed = JSON.stringify(push);

// Packed data that is valid JSON but no object gives way to the body, while broken JSON gives
// nothing, even beside a good body. A tap is known by its `actionIdentifier` being there at all,
// even as null.
it.each<[string, unknown, unknown]>([
  ['plain data', { data: push }, push],
  ['packed data', { data: { dataString: packed, body: '{}' } }, push],
  ['a packed body', { data: { body: packed } }, push],
  ['a packed body beside data that is no object', { data: { dataString: '5', body: packed } }, push],
  ['data that can not be unpacked', { data: { dataString: '{', body: packed } }, {}],
  ['a body of words', { data: { ...push, body: 'hello' } }, { ...push, body: 'hello' }],
  ['a tap', { actionIdentifier: 'open', data: push }, {}],
  ['a tap without a name', { actionIdentifier: null, data: push }, {}],
  ['no data', { data: null }, {}],
  ['nothing', null, {}],
  ['a text', packed, {}],
])('reads %s', (_, payload, data) => {
  expect(pushData(payload)).toEqual(data);
});

it.each([
  [{ who: ' Ada ', chat: ' Home ' }, 'Ada · Home'],
  [{ who: '  ' }, 'Velmora'],
  [{ who: 'Ada', chat: ' ' }, 'Ada'],
  [{ who: 5, chat: null }, 'Velmora'],
])('names a chat push %o "%s"', (data, title) => {
  expect(chatPushTitle(data)).toBe(title);
});

it("finds a chat's notifications, each once", () => {
  const room = '0b0e7a52-3f4c-4c52-9a0e-6a3b1f0d2c11';
  const shown = [
    { id: `room-${room}`, data: {} },
    { id: 'a', data: { roomId: room, kind: 'reaction' } },
    { id: 'b', data: { roomId: room, kind: 'flare' } },
    { id: 'c', data: { roomId: 'other', kind: 'message' } },
    { id: 'd', data: { roomId: room, kind: 'call-cancel' } },
    { id: 'a', data: { roomId: room, kind: 'message' } },
  ];
  // The first is found by its id alone, without data. `a` matches twice and is listed once; `b` is
  // a check-in and no message.
  expect(chatNotificationIds(shown, room)).toEqual([`room-${room}`, 'a', 'd']);
  // `x` is no id of the backend, so the answer is empty although `room-x` would fit.
  expect(chatNotificationIds([{ id: 'room-x', data: {} }], 'x')).toEqual([]);
});
