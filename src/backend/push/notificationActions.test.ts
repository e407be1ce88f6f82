/*
 * Checks what the two readers of notification data let through: an action with just the fields it
 * needs, or null. Each row gives a description, the data as it arrives and the expected action.
 */
import { expect, it } from 'vitest';
import { chatActionOf, drawnActionOf } from './notificationActions';

const roomId = '0b0e7a52-3f4c-4c52-9a0e-6a3b1f0d2c11';
/**
 * Begins with capitals: ids count in either case and are handed on as they came.
 */
const messageId = 'F0D2C111-3f4c-4c52-9a0e-6a3b1f0d2c11';
const chat = { roomId, messageId };
/**
 * Exactly the longest reply. The row for it adds a space and a line break, 2 002 characters in
 * all, and still passes because the text is trimmed before it is measured.
 */
const words = 'a'.repeat(2_000);

it.each<[string, unknown, unknown]>([
  ['mute without a message', { op: 'mute', roomId }, { op: 'mute', roomId }],
  ['read', { op: 'read', ...chat }, { op: 'read', ...chat }],
  ['read without a message', { op: 'read', roomId }, null],
  ['the longest reply', { op: 'reply', ...chat, text: ` ${words}\n` }, { op: 'reply', ...chat, text: words }],
  ['too long a reply', { op: 'reply', ...chat, text: `${words}a` }, null],
  ['an empty reply', { op: 'reply', ...chat, text: '  ' }, null],
  ['a reply that is no text', { op: 'reply', ...chat, text: 5 }, null],
  ['an unknown action', { op: 'delete', ...chat }, null],
  ['a room that is no id', { op: 'mute', roomId: `${roomId}\n` }, null],
  ['nothing', null, null],
  ['a text', 'mute', null],
])('takes from a chat notification %s', (_, data, action) => {
  expect(chatActionOf(data)).toEqual(action);
});

/**
 * Valid as it stands; the rows below change one thing at a time, as the answer has to fit its kind
 * to the letter.
 */
const answer = { op: 'answer', flareId: messageId, fkind: 'home_safe', answer: 'On my way' };
const tag = `checkin-${messageId}`;

// Fields that an action doesn't need, such as `who`, are dropped. A tag that is no text becomes
// empty and doesn't spoil the action.
it.each<[string, unknown, unknown]>([
  ['an answer', { ...answer, tag, roomId }, { ...answer, tag }],
  ['an answer in other letters', { ...answer, answer: 'on my way' }, null],
  ['an answer to another question', { ...answer, fkind: 'come_home' }, null],
  ['an answer to what asks nothing', { ...answer, fkind: 'thinking_of_you', answer: '' }, null],
  ['a kind that only objects have', { ...answer, fkind: 'constructor' }, null],
  [
    'a thought back',
    { op: 'same', roomId, sender: messageId, who: 'Ada' },
    { op: 'same', roomId, sender: messageId, tag: '' },
  ],
  ['a thought back to nobody', { op: 'same', roomId, sender: ['Ada'] }, null],
  ['being on the way', { op: 'onmyway', roomId, tag: 7 }, { op: 'onmyway', roomId, tag: '' }],
  ['being on the way to no room', { op: 'onmyway' }, null],
  ['an unknown button', { op: 'call', roomId }, null],
  ['nothing', undefined, null],
])('takes from a drawn notification %s', (_, data, action) => {
  expect(drawnActionOf(data)).toEqual(action);
});
