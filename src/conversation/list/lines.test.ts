/*
 * Checks the short texts that stand for a person or a chat: the presence line, the summary of what
 * somebody shares, the circle heading and the last message. Each table row holds the expected text
 * and only the fields that matter to it, laid over defaults.
 */
import { expect, it } from 'vitest';
import type { UnreadRow } from '@/backend/models/unread';
import type { PresenceEntry } from '@/rooms/ledger/presence';
import { lastLine } from './lastLine';
import { circleKicker, contactSummary, liveChipLine } from './presenceLines';

/**
 * Has no zone, so it is read as local time, like the end of the pause below. "8:05 tomorrow" thus
 * holds wherever the tests run.
 */
const now = new Date('2027-03-28T12:00:00').getTime();
const ago = (minutes: number) => new Date(now - minutes * 60_000).toISOString();
/**
 * Somebody seen a minute ago at no distance, which reads as "nearby". `geohash6` is left out, so a
 * case without a distance must add it to count as sharing.
 */
const entry = (more: Partial<PresenceEntry>) =>
  ({
    displayName: 'Noor',
    darkUntil: null,
    capturedAt: ago(1),
    glow: null,
    placeLabel: null,
    distanceMetres: 0,
    ...more,
  }) as PresenceEntry;

// The second case has a distance as well, to show that a missing capture time wins over it. Only
// the last is old enough to tell its age: 180 minutes give "3h ago".
it.each<[string, Partial<PresenceEntry>]>([
  ['Noor · paused until 8:05 tomorrow', { darkUntil: new Date('2027-03-29T08:05:00').toISOString(), capturedAt: null }],
  ['Noor · no update yet', { capturedAt: null, distanceMetres: 400 }],
  ['Noor · not sharing place here', { distanceMetres: null }],
  ['Noor · sharing their place', { distanceMetres: null, geohash6: 'u33dc0' }],
  ['Noor · Harbour', { distanceMetres: null, geohash6: 'u33dc0', placeLabel: 'Harbour' }],
  ['Noor · nearby', {}],
  ['Noor · 12 km · 3h ago', { capturedAt: ago(180), distanceMetres: 12_000 }],
])('says "%s"', (line, more) => {
  expect(liveChipLine(entry(more), now)).toBe(line);
});

it('sums up what somebody shares, or nothing', () => {
  expect(contactSummary(entry({ placeLabel: 'At home', distanceMetres: 3_000 }), 'calm', now)).toBe(
    'Feeling calm · At home · 3 km',
  );
  expect(contactSummary(entry({ distanceMetres: null }), null, now)).toBeNull();
  expect([0, 1, 2].map(circleKicker)).toEqual(['Circle · 0 people', 'Circle · 1 person', 'Circle · 2 people']);
});

// A length is told only for a finite number above zero: "0" and "Infinity" fail that, and `null`
// turns into 0. The last case is a voice note that has expired, so the fallback stands in its
// place.
it.each<[string, Partial<UnreadRow>]>([
  ['You: Voice message · 0:14', { lastKind: 'voice', lastBody: '14', lastMine: true }],
  ['Voice message', { lastKind: 'voice', lastBody: '0' }],
  ['Voice message', { lastKind: 'voice', lastBody: 'Infinity' }],
  ['Voice message', { lastKind: 'voice', lastBody: null }],
  ['Dinner at eight?', { lastKind: 'text', lastBody: 'Dinner\n at  eight?' }],
  ['No messages yet', { lastKind: 'gif', lastBody: null }],
  ['No messages yet', { lastKind: 'voice', lastBody: '14', lastExpiresAt: '2020-01-01T00:00:00Z' }],
])('sums up the last message as "%s"', (line, row) => {
  expect(lastLine({ lastExpiresAt: null, lastMine: false, ...row } as UnreadRow, 'No messages yet')).toBe(line);
});
