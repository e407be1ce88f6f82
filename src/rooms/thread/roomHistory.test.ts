/*
 * Checks what a room's history shows: which messages are visible, which links a text holds, what
 * was shared and what a search finds. The messages are made up from a minute past nine, which is
 * also their id, so an expected '2 4' means the messages of 09:02 and 09:04.
 */
import { expect, it } from 'vitest';
import { type Message, toMessage } from '@/backend/models/message';
import { disappearLabel, visibleMessages } from './disappearing';
import { linkHost, parseLinks } from './links';
import { matchRange, searchMessages } from './messageSearch';
import { durationLabel, mediaRowCount, roomMedia } from './roomMedia';

const at = (minute: number) => `2026-01-05T09:${String(minute).padStart(2, '0')}:00+00:00`;
const now = new Date(at(30));
const message = (minute: number, fields: Partial<Message> = {}): Message => ({
  ...toMessage({ id: String(minute), created_at: at(minute) }),
  ...fields,
});
/**
 * Messages have an `id`, entries of shared media a `messageId`; this takes both.
 */
const ids = (messages: readonly { id?: string; messageId?: string }[]) =>
  messages.map((one) => one.id ?? one.messageId).join(' ');

it('hides what has expired or was cleared, to the moment, and what the user has deleted', () => {
  // Message 3 expires exactly at `now` and is already hidden, while message 4 has a minute left.
  const messages = [message(1), message(2), message(3, { expiresAt: at(30) }), message(4, { expiresAt: at(31) })];
  // Message 1 was written at the very moment of the clearing and goes too.
  expect(ids(visibleMessages(messages, { now, clearedBefore: at(1) }))).toBe('2 4');
  // A clearing time that is no date clears nothing, so message 1 is back.
  expect(ids(visibleMessages(messages, { now, clearedBefore: 'never', hidden: ['2'] }))).toBe('1 4');
  expect([null, 604_800, 3_600].map(disappearLabel)).toEqual(['Off', '7 days', 'Off']);
});

// A closing bracket stays in a link only if it was opened there, so `a_(b))` loses its last one. A
// link without a scheme gains https, and a repeated one is listed once.
it.each([
  ['See https://velmora.test/a_(b)), or WWW.home.test.', ['https://velmora.test/a_(b)', 'https://WWW.home.test']],
  ['"http://a.b/?q=1#x"<https://a.b>http://a.b/?q=1#x', ['http://a.b/?q=1#x', 'https://a.b']],
  ['https://localhost http:// www. awww.a.b ftp://a.b', []],
  [`https://a.b/${')'.repeat(20_000)}`, ['https://a.b/']],
])('finds the links in %.60s', (text, links) => {
  expect(parseLinks(text)).toEqual(links);
});

// With a scheme only the host is left, in lower case and without its www; without a scheme the
// path stays.
it.each([
  ['https://www.Velmora.test/a?b', 'velmora.test'],
  ['www.velmora.test/a', 'velmora.test/a'],
])('says where %s leads', (link, host) => {
  expect(linkHost(link)).toBe(host);
});

it('lists what was shared, newest first', () => {
  const file = { name: 'Plan.pdf', size: 5, mime: 'application/pdf' };
  // Messages 6 to 8 must not be listed: one is deleted, one has no file path and one is a voice
  // note.
  const messages = [
    message(1, { kind: 'photo', mediaPath: 'p' }),
    message(2, { kind: 'video', mediaPath: 'v', thumbPath: 't', durationMs: 59_500 }),
    message(3, { kind: 'file', mediaPath: 'f', file }),
    message(4, { body: 'https://a.b https://a.b http://c.d' }),
    message(5, { body: 'https://a.b' }),
    message(6, { kind: 'photo', mediaPath: 'gone', deletedAt: at(7) }),
    message(7, { kind: 'photo' }),
    message(8, { kind: 'voice', mediaPath: 'n' }),
  ];
  const { media, links, docs, total } = roomMedia(messages, { now });
  expect(media).toMatchObject([
    { messageId: '2', kind: 'video', thumbPath: 't', seconds: 59.5 },
    { messageId: '1', kind: 'photo', thumbPath: 'p', seconds: null },
  ]);
  // The repeated link counts once within message 4, but again for message 5. With two media and
  // one document that makes the total of 6.
  expect(links.map(({ messageId, url }) => `${messageId} ${url}`)).toEqual([
    '5 https://a.b',
    '4 https://a.b',
    '4 http://c.d',
  ]);
  expect(docs).toMatchObject([{ messageId: '3', path: 'f', ...file }]);
  expect(['', ' since 9 Dec'].flatMap((since) => [total, 0].map((total) => mediaRowCount({ total }, since)))).toEqual([
    '6',
    'None yet',
    '6 since 9 Dec',
    'None since 9 Dec',
  ]);
  // 59.5 is rounded up to a full minute, and a negative length is raised to zero.
  expect([59.5, 3_600, -1].map(durationLabel)).toEqual(['1:00', '1:00:00', '0:00']);
});

it('finds words without their accents, and marks them where they stand letter by letter', () => {
  const messages = [
    message(1, { body: 'Café at nine' }),
    message(2, { body: 'the CAFE' }),
    message(3, { body: 'cafe', kind: 'system' }),
    message(4, { body: 'cafe', deletedAt: at(5) }),
  ];
  expect(ids(searchMessages(messages, ' cafe ', { now }))).toBe('2 1');
  expect(searchMessages(messages, '  ', { now })).toEqual([]);
  expect(matchRange('the CAFE', ' cafe ')).toEqual({ start: 4, end: 8 });
  // Positions count UTF-16 units of the text as written: the emoji takes two, so Ada starts at 6.
  // Lowercasing İ makes it longer, which must not shift the range.
  expect(matchRange('İİ 😀 Ada', 'ada')).toEqual({ start: 6, end: 9 });
  expect([matchRange('Café', 'cafe'), matchRange('Café', ' ')]).toEqual([null, null]);
});
