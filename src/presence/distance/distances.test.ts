/*
 * Checks the line that each kind of sharing leads to, and that somebody without a place lands in
 * `unplaced`. The cases change a few fields of the same made-up entry.
 */
import { expect, it } from 'vitest';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import type { ExactFix } from '@/rooms/ledger/exactFix';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import { distancesIn } from './distances';

const here = { lat: 38.7, lng: -9.1 };
/**
 * Lies 0.009 degrees of latitude north of `here`, which is about 1000 m and reads "1.0 km".
 */
const fix: ExactFix = {
  lat: 38.709,
  lng: -9.1,
  accuracyM: 5,
  speedMps: 1,
  headingDeg: null,
  motion: 'walking',
  fixedAt: ago(0),
  expiresAt: ahead(60),
};
const cell = { geohash6: 'eycs0p', placeLabel: 'Graça' };

// The last column is the expected line; null means unplaced. The "exactly" case also has 2600 m,
// which must not show while the fix is live.
it.each<[string, Partial<LedgerEntry>, typeof here | null, string | null]>([
  ['with an area', { ...cell, distanceMetres: 2600 }, here, '3 km · Graça · 5m ago'],
  ['in the same area', { ...cell, distanceMetres: 0, capturedAt: ago(0, 59_000) }, here, 'nearby · Graça · now'],
  ['while the user shares no place', cell, null, 'Graça · 5m ago'],
  ['exactly', { ...cell, distanceMetres: 2600, exact: fix }, here, '1.0 km · Graça · Updated 21:05'],
  ['exactly, from an unknown place', { exact: fix }, null, 'Updated 21:05'],
  ['exactly until a while ago', { ...cell, exact: { ...fix, expiresAt: ago(1) } }, here, 'Graça · 5m ago'],
  ['without a place', { exact: null, placeLabel: 'Graça' }, here, null],
])('tells how far somebody is %s', (_, fields, point, line) => {
  // Has an area as well, so it would turn up in `placed` if the user weren't skipped.
  const self = { ...entry({ memberId: 'me', isSelf: true }), ...cell, userId: 'me', shares: null };
  const { placed, unplaced } = distancesIn([self, { ...entry(), userId: 'u', shares: null, ...fields }], point, NOW);
  expect(placed.map((person) => person.line)).toEqual(line === null ? [] : [line]);
  expect(unplaced.map(({ name }) => name)).toEqual(line === null ? ['Maya'] : []);
});
