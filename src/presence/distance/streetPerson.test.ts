/*
 * Checks how a ledger entry becomes somebody on the street field, from a full update to a pause or
 * silence. The cases differ from one entry by a few fields. The user's own cell is the second
 * input, since a bearing needs both ends.
 */
import { expect, it } from 'vitest';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import { streetPersonOf } from './streetPerson';

const MY_CELL = 'eycs0n';
/**
 * 900 m is expected as km 1, and the blanks around the label are expected to go.
 */
const near = {
  geohash6: 'eycs0p',
  distanceMetres: 900,
  placeLabel: ' Graça ',
  glow: 'steady',
  expiresAt: ahead(60),
} as const;

// After 121 minutes the feeling is gone although `glow` is set. The clock stands at 21:05 here, so
// that update was at 19:04.
it.each<[string, Partial<LedgerEntry>, string | null, object]>([
  ['with a feeling', near, MY_CELL, { placed: true, km: 1, line: 'Graça', when: null, sentence: 'Maya: Graça' }],
  ['without the own place', near, null, { placed: false, km: null, bearing: null, place: 'Graça' }],
  [
    'in a place without a name',
    { ...near, placeLabel: null },
    MY_CELL,
    { placed: true, place: null, line: 'Unnamed area', sentence: 'Maya: Unnamed area' },
  ],
  ['without a place', { glow: 'low' }, MY_CELL, { placed: false, sentence: "Maya isn't sharing place here" }],
  [
    'long ago',
    { ...near, capturedAt: ago(121) },
    MY_CELL,
    { placed: true, feeling: null, stale: true, when: 'Last update 19:04', sentence: 'Maya: Graça, last update 19:04' },
  ],
  [
    'paused',
    { ...near, darkUntil: ahead(60) },
    MY_CELL,
    { placed: false, paused: true, tone: 'neutral', place: null, sentence: 'Maya is paused until 22:05' },
  ],
  [
    'silent',
    { ...near, capturedAt: null },
    MY_CELL,
    { placed: false, place: null, sentence: 'No update from Maya yet' },
  ],
])('shows somebody %s', (_, fields, myCell, shown) => {
  const person = streetPersonOf({ ...entry(), userId: 'u', shares: null, ...fields }, myCell, NOW);
  // Compares just the fields that a case names.
  expect(person).toMatchObject(shown);
});
