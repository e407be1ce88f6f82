/*
 * Checks the title that a chat push gets from odd or missing texts, and which shown notifications
 * count as one chat's.
 */
import { expect, it } from 'vitest';
import { chatNotificationIds } from './chatNotificationIds';
import { chatPushTitle } from './pushStyles';

// A value that is blank or no text counts as missing; without a chat, the dot goes too.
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
    { id: 'a', data: { roomId: room, kind: 'message' } },
  ];
  // The flare 'b' and the other room's 'c' drop out, and the two entries with id 'a' give one.
  expect(chatNotificationIds(shown, room)).toEqual([`room-${room}`, 'a']);
  expect(chatNotificationIds([{ id: 'room-x', data: {} }], 'x')).toEqual([]);
});
