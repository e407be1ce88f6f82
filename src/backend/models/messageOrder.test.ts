/*
 * Checks the order of a room's messages and the merging that keeps a window in that order,
 * together with the time reading and the cursors that both rest on. Merged lists hand their index
 * on from one to the next, so several cases compare object identity with toBe as well as content.
 * Times are written in different ways on purpose, since order must follow the instant and not the
 * text.
 */
import { expect, it } from 'vitest';
import { beforeFilter, compareCursor, oldestCursor, reached } from './cursor';
import { toMessage, type Message } from './message';
import { catchUpFrom, compareMessages, dropMessages, findMessage, mergeMessages, messageTime } from './messageOrder';
import { microsOf, timeOf } from './time';

/**
 * Goes through toMessage without an expires_at, so expiresAt is absent unless a case sets it in
 * fields.
 */
const message = (id: string, createdAt: string, fields: Partial<Message> = {}): Message => ({
  ...toMessage({ id, created_at: createdAt }),
  ...fields,
});
const ids = (messages: readonly Message[]) => messages.map(({ id }) => id).join('');

it.each([
  ['2026-01-05T09:00:00.123456+00:00', '2026-01-05T09:00:00.123Z', 456],
  ['2026-01-05 09:00:00.5+00', '2026-01-05T09:00:00.500Z', 0],
  [' 2026-01-05T09:00:00 ', '2026-01-05T09:00:00Z', 0],
  ['2026-01-05T09:00:00.1234567z', '2026-01-05T09:00:00.123Z', 456],
  ['2026-01-05T09:00:00+0530', '2026-01-05T03:30:00Z', 0],
  ['1969-12-31T23:59:59.999999Z', '1969-12-31T23:59:59.999Z', 999],
])('reads the time %s', (text, same, micros) => {
  // Digits after the sixth are cut off, so .1234567 gives 456. Before 1970 the microseconds still
  // count forwards: -1 ms and 999 make -1000 + 999 = -1.
  expect(microsOf(text)).toBe(Date.parse(same) * 1000 + micros);
  expect(timeOf(text)).toBe(Date.parse(same));
});

it.each([
  [''],
  [null],
  [undefined],
  ['soon'],
  ['2026-01-05'],
  ['infinity'],
  ['2026-13-05T09:00:00Z'],
  ['1'.repeat(1e6)],
])('finds no time in %.20s', (text) => {
  expect(microsOf(text)).toBeNaN();
});

it('orders by microseconds however they are written, then by id, and calls by their start', () => {
  // The cast is enough because ordering reads nothing of a call but startedAt.
  const call = { ...toMessage({}).call, startedAt: '2026-01-05T08:00:00Z' } as Message['call'];
  // Given in reverse, so that a sort which does nothing fails. The call in f has no readable start
  // and falls back to createdAt, b stands at its start at 08:00 and not at 11:00, and c and d
  // share a microsecond, so their ids decide.
  const sorted = [
    message('f', '2026-01-05T10:00:00Z', { call: call && { ...call, startedAt: 'never' } }),
    message('e', '2026-01-05 09:00:00.000002+00'),
    message('d', '2026-01-05T09:00:00.000001+00:00'),
    message('c', '2026-01-05 09:00:00.000001+00'),
    message('b', '2026-01-05T11:00:00Z', { call }),
    message('a', ''),
  ].sort(compareMessages);
  expect(ids(sorted)).toBe('abcdef');
  // The message without a readable time counts as 0, which puts it before all the others here.
  expect(sorted.slice(0, 2).map(messageTime)).toEqual([0, Date.parse('2026-01-05T08:00:00Z')]);
});

it('merges as sorting everything anew would, whatever comes in which order', () => {
  // A fixed seed makes every run draw the same messages, so a failure can be repeated.
  let seed = 7;
  const chance = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  const some = () => {
    // With 26 ids and 10 different seconds, ids soon come again, some at their old time and some
    // at a new one. That exercises both replacing in place and moving.
    const id = String.fromCodePoint(97 + chance(26));
    return message(id, `2026-01-05T09:00:0${chance(10)}Z`, { body: String(seed) });
  };
  // This first window is unsorted and may hold an id twice, so the first merge has to put it
  // right.
  let window: readonly Message[] = Array.from({ length: 5 }, some);
  const held = new Map(window.map((one) => [one.id, one]));
  for (let round = 0; round < 200; round++) {
    // At least one message comes in each round, because merging nothing would hand back the
    // unsorted first window as it is.
    const incoming = Array.from({ length: 1 + chance(3) }, some);
    for (const one of incoming) held.set(one.id, one);
    window = mergeMessages(window, incoming);
    // The map keeps the last copy of each id, and sorting it afresh gives the plain answer that
    // the faster merge must match.
    expect(window).toEqual([...held.values()].sort(compareMessages));
  }
  expect(mergeMessages(window, [])).toBe(window);
});

it('keeps a known expiry unless the new copy was read with that column', () => {
  const at = '2026-01-05T09:00:00Z';
  const window = [message('a', at, { expiresAt: at }), message('b', at, { expiresAt: at })];
  // The copy of a has no expiresAt, which says nothing about it; the null of b was read and so
  // replaces the old value.
  const merged = mergeMessages(window, [message('a', at, { body: 'new' }), message('b', at, { expiresAt: null })]);
  expect(merged).toMatchObject([
    { id: 'a', body: 'new', expiresAt: at },
    { id: 'b', expiresAt: null },
  ]);
});

it('keeps the object of a message that has not changed, and lets no old copy bring back a deleted one', () => {
  const at = '2026-01-05T09:00:00Z';
  const deleted = message('b', at, { deletedAt: at });
  const window = mergeMessages([], [message('a', at), deleted]);
  // Both copies are new objects, yet one equals what is held and the other lacks the deletion, so
  // nothing changes and the very same list comes back.
  expect(mergeMessages(window, [message('a', at), message('b', at, { body: 'hello' })])).toBe(window);
  const [a, b] = mergeMessages(window, [message('a', at, { body: 'new' }), message('c', at)]);
  expect([a?.body, b]).toEqual(['new', deleted]);
  expect(b).toBe(deleted);
});

it('finds and drops messages in any window, also in one that was merged further', () => {
  const at = '2026-01-05T09:00:00Z';
  const first = mergeMessages([], [message('a', at), message('b', at)]);
  // The index moves from first to the merged list and then to this one, so looking into first
  // below has to build its own again.
  const second = dropMessages(mergeMessages(first, [message('c', at)]), new Set(['a', 'x']));
  expect(ids(second)).toBe('bc');
  expect(['a', 'b', 'c'].map((id) => [first, second].map((window) => findMessage(window, id)?.id))).toEqual([
    ['a', undefined],
    ['b', 'b'],
    [undefined, 'c'],
  ]);
  // Dropping an id that is no longer held must not make a new list.
  expect(dropMessages(second, new Set(['a']))).toBe(second);
});

it('catches up from the latest writing that can be read, calls included', () => {
  const times = ['2026-01-05T09:00:00Z', '2026-01-05 10:00:00+00', '2026-01-05T10:00:00Z', 'soon'];
  // The second and third are the same instant, and the earlier in the list wins because just a
  // later time replaces it. 'soon' is NaN, which compares as not later.
  expect(catchUpFrom(times.map((at, i) => message(String(i), at)))).toBe(times[1]);
  expect(catchUpFrom([message('a', 'soon')])).toBeNull();
});

it('places cursors as the backend does, unreadable times first', () => {
  const at = '2026-01-05T09:00:00.000001+00:00';
  const cursors = [
    { at, id: 'b' },
    { at: '2026-01-05 09:00:00.000001+00', id: 'a' },
    { at: 'soon', id: 'c' },
  ];
  expect([...cursors].sort(compareCursor).map(({ id }) => id)).toEqual(['c', 'a', 'b']);
  // The cursor with the unreadable time is passed over although it sorts first.
  expect(oldestCursor(cursors.map((cursor) => message(cursor.id, cursor.at)))).toEqual(cursors[1]);
  expect(oldestCursor([])).toBeNull();
  // A cursor counts its own row as reached: at the same time, a and b are reached and c is not.
  expect(['a', 'b', 'c'].map((id) => reached({ at, id: 'b' }, message(id, at)))).toEqual([true, true, false]);
  expect(reached(null, message('a', at))).toBe(false);
});

it('lets nothing but a time and an id into the filter for older rows', () => {
  expect(beforeFilter({ at: '2026-01-05T09:00:00+00:00', id: '0a-F1' })).toBe(
    'created_at.neq."2026-01-05T09:00:00+00:00",id.lt.0a-F1',
  );
  // The quote is dropped from the time, so the rest stays inside the quoted value. Of the id just
  // a, d and 0 are left, so no bracket, comma or dot can add a condition.
  expect(beforeFilter({ at: '1",id.gt.0', id: 'a),or(id.gt.0' })).toBe('created_at.neq."1,id.gt.0",id.lt.ad0');
});
