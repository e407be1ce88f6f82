/*
 * Checks that a message survives being packed and unpacked, that odd stored text is read field by
 * field or refused, and which messages a room's window keeps.
 */
import { expect, it } from 'vitest';
import { toMessage } from '@/backend/models/message';
import { cacheWindow, packMessage, unpackMessage } from './storedMessage';

const row = { id: 'a', constellation_id: 'home', created_at: '2026-01-05T09:00:00.123456+00:00' };

/**
 * Fills each field, so that one which `unpackMessage` forgets shows up as a difference.
 */
const everything = {
  ...row,
  sender_member_id: 'm',
  sender_user_id: 'ada',
  kind: 'system',
  body: '',
  media_path: 'home/ada/1.mp4',
  media_peaks: [0, 0.5],
  media_ms: 1200,
  media_thumb_path: 'home/ada/1.mp4.thumb.jpg',
  file_name: 'list.txt',
  file_size: 12,
  file_mime: 'text/plain',
  flare_id: 'f',
  call_media: 'audio',
  call_outcome: 'missed',
  call_cancelled: false,
  call_busy: true,
  call_seconds: 3,
  call_started_at: '2026-01-05T08:59:00+00:00',
  call_group: true,
  call_people: ['noor'],
  invite_id: 'i',
  invite_kind: 'circle',
  invite_from: 'ada',
  invite_to: 'noor',
  invite_circle: 'home',
  invite_circle_name: 'Home',
  invite_state: 'open',
  game_id: 'g',
  game_scope: 'circle',
  game_kind: 'trivia',
  game_from: 'ada',
  countdown_plan: 'p',
  countdown_days: 3,
  reply_to: 'b',
  deleted_at: '2026-01-05T10:00:00+00:00',
  expires_at: '2026-01-06T09:00:00+00:00',
  gif: { id: 'wave' },
  sticker: { pack: 'bear' },
};

// The third case has a countdown without a number of days. The message holds that as -1, which
// unpacking must turn back into null before `toMessage` sees it.
it.each([row, everything, { ...everything, countdown_days: null }])('gives a message back as it was', (stored) => {
  const message = toMessage(stored);
  expect(Object.values(message).includes(null)).toBe(stored === row); // or the sample misses something
  expect(unpackMessage(packMessage(message))).toStrictEqual(message);
});

it('reads what other versions of the app have stored, and nothing that names no message', () => {
  const base = { id: 'a', constellationId: 'home', createdAt: row.created_at };
  expect(unpackMessage(JSON.stringify(base))).toStrictEqual(toMessage(row));
  // Parts of the wrong shape fall away without taking the message with them; a kind that is a
  // number becomes text.
  const strange = { ...base, kind: 7, peaks: 'loud', file: 'list.txt', call: { media: 'smell' }, invite: [], game: 3 };
  expect(unpackMessage(JSON.stringify(strange))).toStrictEqual(toMessage({ ...row, kind: '7' }));
  for (const nothing of ['', 'null', '[]', '"a"', '{"id":"a"}', JSON.stringify({ ...base, id: {} })]) {
    expect(unpackMessage(nothing)).toBeNull();
  }
});

it('keeps the newest of those that may still be read, each as it came last', () => {
  const at = (id: string, time: string, expires_at: string | null = null) =>
    toMessage({ ...row, id, created_at: `2026-01-05T${time}+00:00`, expires_at });
  const now = Date.parse('2026-01-05T12:00:00Z');
  // `a` counts once, with its later copy from 10:30, and stays because its end can't be read as a
  // time. `gone` ends exactly now and drops out, while `b` has one second left. By time that
  // leaves old, c, a, b, of which the cap of 3 takes the last three.
  const window = cacheWindow(
    [
      at('c', '09:00'),
      at('a', '09:00'),
      at('old', '08:00'),
      at('gone', '10:00', '2026-01-05 12:00:00+00'),
      at('b', '11:00', '2026-01-05 12:00:01+00'),
      at('a', '10:30', 'some day'),
    ],
    now,
    3,
  );
  expect(window.map(({ id }) => id)).toEqual(['c', 'a', 'b']);
});
