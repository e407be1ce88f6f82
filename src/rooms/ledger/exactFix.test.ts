import { expect, it } from 'vitest';
import { type ExactFix, exactFixOf, formatExactDistance, isLive, movementLine, updatedLine } from './exactFix';
import { ago, ahead, NOW } from './presence.fake';

const ROW = {
  member_id: 'm1',
  lat: 6.5,
  lng: 3.4,
  accuracy_m: 12,
  speed_mps: 13.4,
  heading_deg: 90,
  motion: 'driving',
  fixed_at: ago(1),
  expires_at: ahead(700),
};
const FIX: ExactFix = {
  lat: 6.5,
  lng: 3.4,
  accuracyM: 12,
  speedMps: 13.4,
  headingDeg: 90,
  motion: 'driving',
  fixedAt: ago(1),
  expiresAt: ahead(700),
};

it('maps a row, and keeps a position whose movement is unknown', () => {
  expect(exactFixOf(ROW)).toEqual({ memberId: 'm1', fix: FIX });
  expect(exactFixOf({ ...ROW, motion: 'flying', accuracy_m: '12', speed_mps: null })?.fix).toEqual({
    ...FIX,
    motion: null,
    accuracyM: null,
    speedMps: null,
  });
});

it.each([
  { lat: '6.5' },
  { lng: Infinity },
  { member_id: '' },
  { fixed_at: 'x'.repeat(100_000) },
  { expires_at: null },
])('makes no fix of a row with %o', (column) => {
  expect(exactFixOf({ ...ROW, ...column })).toBeNull();
});

it.each<[Partial<ExactFix>, string | null]>([
  [{}, 'Maya is driving, 48 km/h'],
  [{ fixedAt: ago(5) }, 'Maya is driving, 48 km/h'],
  [{ fixedAt: ago(5, 1) }, 'Maya was driving, 48 km/h, at 20:59'],
  [{ speedMps: 0.2 }, 'Maya is driving, 1 km/h'],
  [{ speedMps: 0.1 }, 'Maya is driving'],
  [{ motion: 'running' }, 'Maya is running'],
  [{ motion: 'still' }, "Maya isn't moving"],
  [{ motion: 'still', fixedAt: ago(65) }, "Maya wasn't moving at 20:00"],
  [{ motion: null }, null],
])('%o reads "%s"', (fields, line) => {
  expect(movementLine('Maya', { ...FIX, ...fields }, NOW)).toBe(line);
});

it('tells how old a fix is, and when it is over', () => {
  expect([ahead(1), ago(59), ago(125)].map((time) => updatedLine(time, NOW))).toEqual([
    'Updated 21:06',
    'Updated 20:06, 59 min ago',
    'Updated 19:00, 2 h ago',
  ]);
  expect([ahead(1), ago(0)].map((expiresAt) => isLive({ ...FIX, expiresAt }, NOW))).toEqual([true, false]);
});

it.each<[number | null, string | null]>([
  [null, null],
  [-1, null],
  [4, '10 m'],
  [994, '990 m'],
  [995, '1000 m'],
  [99_999, '100.0 km'],
  [150_400, '150 km'],
])('%s metres read %s', (metres, words) => {
  expect(formatExactDistance(metres)).toBe(words);
});
