/*
 * Pins the wording of the partner's status line and of the room's title, whole, split and short.
 * The line's cases change a few fields of one default entry and are read at a fixed 12:05, so age
 * and pause don't depend on the clock.
 */
import { expect, it } from 'vitest';
import type { PresenceEntry } from '@/rooms/ledger/presence';
import { partnerLine } from './partnerLine';
import { roomTitle, shortRoomTitle, splitTitle } from './roomTitle';

const at = (hour: number, minute: number) => new Date(2027, 0, 2, hour, minute);
const entry = (more: Partial<PresenceEntry>): PresenceEntry => ({
  memberId: 'noor',
  displayName: 'Noor',
  tone: 'rose',
  photoUri: null,
  glow: null,
  activity: null,
  placeLabel: 'Home',
  placeKind: null,
  geohash6: null,
  distanceMetres: 1_200,
  batteryPct: 54,
  capturedAt: at(9, 5).toISOString(),
  expiresAt: null,
  darkUntil: null,
  isSelf: false,
  ...more,
});

// Against 12:05, a position from 9:05 is three hours old and gets its time, while one from 11:00
// is 65 minutes old and gets none. A battery at 0 stays, for it is the text `0%` by the time empty
// parts are dropped.
it.each<[string, PresenceEntry | null]>([
  ['Noor · Home · 1.0 km · 54% · 9:05', entry({})],
  ['Noor · Home · 1.0 km · 54% · yesterday 18:07', entry({ capturedAt: new Date(2027, 0, 1, 18, 7).toISOString() })],
  ['Noor · Home · 1.0 km · 54%', entry({ capturedAt: at(11, 0).toISOString() })],
  ['Noor · nearby · 0%', entry({ placeLabel: null, distanceMetres: 0, batteryPct: 0, capturedAt: null })],
  ['Noor · Paused', entry({ darkUntil: at(13, 0).toISOString() })],
  ['Noor', null],
])('says "%s"', (line, partner) => {
  expect(partnerLine(partner, 'Noor', at(12, 5).getTime())).toBe(line);
});

// Without a partner the title is one word and has no tail. A name written from the right stays
// whole, be it tail or lead.
it.each([
  ['Us', 'Noor', { lead: 'Ada and', tail: 'Noor' }],
  ['', '', { lead: 'Ada' }],
  ['Our little nest', 'Noor', { lead: 'Our little', tail: 'nest' }],
  ['Us', 'نور الهدى', { lead: 'Ada and', tail: 'نور الهدى' }],
  ['نور الهدى', 'Noor', { lead: 'نور الهدى' }],
])('calls the room "%s" by its own name, or by theirs', (name, partner, words) => {
  expect(splitTitle(roomTitle(name, 'Ada', partner))).toEqual(words);
});

it('leaves the last names out where there is little room', () => {
  expect(shortRoomTitle('Us', 'Ada-Charlotte Lovelace', 'نور الهدى')).toBe('Ada-Charlotte and نور');
  expect(shortRoomTitle('Our little nest', 'Ada', 'Noor')).toBe('Our little nest');
});
