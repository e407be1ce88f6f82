/*
 * Checks how rows with missing or wrongly typed columns become messages, which columns are asked
 * for at each step, and when a message can still be taken back. Rows are plain objects, so each
 * case names just the columns it is about and toMessage fills in the rest. The current time is
 * passed in as a number, so no result depends on the clock.
 */
import { expect, it } from 'vitest';
import { attachmentOf, canDeleteForEveryone, toMessage } from './message';
import { MESSAGE_COLUMNS } from './messageColumns';

it('reads a row of the older columns alone', () => {
  const row = { id: 'm', constellation_id: 'r', kind: null, body: 42, created_at: '2026-01-05 09:00:00.123456+00' };
  // A strict comparison also fails on a key that is there but undefined, so this proves that
  // expiresAt is left out when its column was not read.
  expect(toMessage(row)).toStrictEqual({
    id: 'm',
    constellationId: 'r',
    senderMemberId: null,
    senderUserId: null,
    kind: 'text',
    body: '42',
    mediaPath: null,
    peaks: null,
    durationMs: null,
    thumbPath: null,
    file: null,
    flareId: null,
    createdAt: row.created_at,
    call: null,
    invite: null,
    game: null,
    countdown: null,
    replyTo: null,
    deletedAt: null,
    gif: null,
    sticker: null,
  });
  // An empty text still counts as a column that was read: the key appears, with null.
  expect(toMessage({ ...row, expires_at: '' })).toHaveProperty('expiresAt', null);
});

it.each([
  [{ media_ms: 0 }, { durationMs: null }],
  [{ media_ms: 'abc' }, { durationMs: null }],
  [{ media_ms: 1200.5 }, { durationMs: 1200.5 }],
  [{ media_peaks: [1, '2', 'a', null] }, { peaks: [1, 2, 0] }],
  [{ media_peaks: [] }, { peaks: null }],
  [{ file_size: 12 }, { file: null }],
  [{ file_name: 'list.txt', file_size: '12.5' }, { file: { name: 'list.txt', size: 12.5, mime: 'text/plain' } }],
  [
    { file_name: 'list.txt', file_size: 'x', file_mime: 'text/plain' },
    { file: { name: 'list.txt', size: 0, mime: 'text/plain' } },
  ],
])('reads the file of %j', (row, attachment) => {
  // Compares just the fields a case names. In the peaks, '2' becomes 2, 'a' is dropped and null
  // stays as a 0.
  expect(attachmentOf(row)).toMatchObject(attachment);
});

it.each([
  ['system', 'p', null, { days: -1 }],
  ['system', 'p', '3', { days: 3 }],
  ['system', 'p', 0, { days: 0 }],
  ['system', 'p', 2, null],
  ['system', '', 3, null],
  ['text', 'p', 3, null],
])('counts down to a plan in a %s message (%j, %j)', (kind, countdown_plan, countdown_days, countdown) => {
  expect(toMessage({ kind, countdown_plan, countdown_days }).countdown).toEqual(countdown);
});

it('asks for less at each step, until only the first columns are left', () => {
  const counts = MESSAGE_COLUMNS.map((columns) => columns.split(', ').length);
  // All groups together have 41 columns. Without busy (1) 40 are left, without countdown (2) 38,
  // and so on down to the 9 of base, so a new column changes these counts.
  expect(counts).toEqual([41, 40, 38, 36, 35, 29, 28, 24, 23, 16, 9]);
  expect(MESSAGE_COLUMNS[10]).toMatch(/^id, constellation_id, .*created_at$/);
});

const SENT = Date.parse('2026-01-05T09:00:00Z');
const HOUR = 3_600_000;
it.each([
  ['text', null, true, 48 * HOUR - 1, 'ok'],
  ['text', null, true, 48 * HOUR, 'too_late'],
  ['text', null, true, -HOUR, 'ok'],
  ['text', null, false, 0, 'not_yours'],
  ['system', '2026-01-05T09:00:00Z', true, 0, 'deleted'],
  ['system', null, true, 0, 'kind'],
])(
  'lets a %s message (deleted: %s, mine: %s) after %d ms be deleted for everyone: %s',
  (kind, deletedAt, mine, ms, answer) => {
    // The limit itself is already too late: 48 hours less 1 ms passes, 48 hours does not. A clock
    // one hour behind gives a negative age, which passes.
    const verdict = canDeleteForEveryone({ kind, deletedAt, createdAt: '2026-01-05 09:00:00+00' }, mine, SENT + ms);
    expect(verdict.ok ? 'ok' : verdict.why).toBe(answer);
  },
);
