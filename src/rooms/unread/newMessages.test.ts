/*
 * Checks where the mark of new messages lands when a chat opens, what counts towards it, how many
 * rows were scrolled past, and which message a room is marked as read up to. Most cases share one
 * chat, with a message for each minute.
 */
import { expect, it } from 'vitest';
import { toMessage } from '@/backend/models/message';
import { mergeMessages } from '@/backend/models/messageOrder';
import { firstUnreadAtOpen, newestMarkable, seenCount } from './newMessages';

const at = (minute: number) => `2025-03-07T10:${String(minute).padStart(2, '0')}:00+00:00`;
const message = (id: string, minute: number, row: Parameters<typeof toMessage>[0] = {}) =>
  toMessage({ id, created_at: at(minute), sender_member_id: 'noor', sender_user_id: 'noor-id', ...row });

/**
 * News to the user are `old`, `a`, `b`, `left` and `c`. With 3 unread after minute 0, the last
 * three are `b`, `left` and `c`, so the mark stands at `b`.
 */
const chat = [
  message('old', 0),
  message('a', 1),
  message('mine', 2, { sender_member_id: 'me' }),
  message('b', 3),
  message('deleted', 4, { deleted_at: at(5) }),
  message('left', 5, { sender_member_id: null }), // by somebody who has left since
  message('mineThen', 6, { sender_member_id: null, sender_user_id: 'me-id' }),
  message('system', 7, { sender_member_id: null, sender_user_id: null }),
  message('c', 8),
];

it.each([
  [0, at(0), null],
  [3, at(0), 'b'],
  [9, at(0), 'a'],
  [9, null, 'old'],
  [2, at(8), null],
])('puts the mark of %i unread messages, read up to %s, at %s', (count, readUptoAt, id) => {
  // The count comes back as given, even where fewer messages are found: 9 stays 9.
  expect(firstUnreadAtOpen(chat, count, readUptoAt, 'me', 'me-id')).toEqual(id && { id, count });
});

it.each([
  ['a plan that moved', {}, 'a'],
  ['a call that the user missed', { call_outcome: 'missed', call_people: ['me-id'] }, 'line'],
  ['a call that others missed', { call_outcome: 'missed', call_people: ['sam-id'] }, 'a'],
  ['a call that nobody could take', { call_outcome: 'missed', call_people: ['me-id'], call_cancelled: true }, 'a'],
])('counts among two unread messages %s as the backend does', (_, row, id) => {
  const call = { call_media: 'audio', call_started_at: at(2) };
  // If the call counts, the last two unread are `line` and `b`; if not, they are `a` and `b`. The
  // id thus tells which it was.
  const line = message('line', 2, { kind: 'system', sender_member_id: null, ...call, ...row });
  const [a, b] = [message('a', 1), message('b', 3)];
  expect(firstUnreadAtOpen([message('old', 0), a, line, b], 2, at(0), 'me', 'me-id')).toEqual({ id, count: 2 });
});

it('counts what was scrolled past, up to the first row that is lower or not laid out', () => {
  // The rows end at 80, 120 and 160. A bottom of 80 takes in the first, and at 999 the id without
  // a layout ends the count at 2, though the row after it would fit.
  const rows = new Map([40, 80, 120].map((y, index) => [`${index}`, { y, height: 40 }]));
  const seen = (bottom: number) => seenCount(['0', '1', 'unknown', '2'], rows, bottom);
  expect([79, 80, 999].map(seen)).toEqual([0, 1, 2]);
  expect(seenCount(['0'], rows, 999)).toBe(1);
});

it('marks a room as read up to the message written last, also when it is a call that began earlier', () => {
  // Begun at minute 7 but written at 9, the call stands before `c` of minute 8 and is still the
  // newer of the two.
  const call = message('call', 9, { call_media: 'audio', call_outcome: 'missed', call_started_at: at(7) });
  const window = mergeMessages(chat, [call]);
  expect(window.at(-1)?.id).toBe('c');
  expect(newestMarkable(window)).toBe('call');
  expect(newestMarkable(chat)).toBe('c');
  expect(newestMarkable([])).toBeNull();
});
