/*
 * Checks the words that personFacts makes from a ledger entry: first the whole sentence, then the
 * value of each status row. Each case changes a few fields of a member who shares everything, and
 * the clock stands still at NOW. That is 21:05 in these cases, with `ago` and `ahead` counting
 * minutes, so ago(5) reads 21:00 and ahead(60) reads 22:05.
 */
import { expect, it } from 'vitest';
import type { ExactFix } from '@/rooms/ledger/exactFix';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { activityFact, batteryFact, personSentence, placeFact } from './personFacts';

const all = { place: true, glow: true, activity: true, battery: true, exact: true };
const none = { place: false, glow: false, activity: false, battery: false, exact: false };
const maya = (fields: Partial<LedgerEntry>): LedgerEntry => ({ ...entry(), userId: 'user', shares: all, ...fields });
const fix = { lat: 38.7169, lng: -9.1312, expiresAt: ahead(60) } as ExactFix;
/**
 * West of the fix by 0.01 degrees of longitude, which is about 868 m at this latitude and is
 * worded as 870 m.
 */
const here = { lat: 38.7169, lng: -9.1412 };
const paused = { darkUntil: ahead(35), capturedAt: null };
/**
 * At 121 minutes the news counts as stale: the sentence turns to the past tense and the rough 2600
 * m is dropped. A live exact fix still gives its distance.
 */
const old = { placeLabel: 'Alfama', capturedAt: ago(121), distanceMetres: 2600 };

// A distance of 0 reads "nearby" without "from you". An ended feeling is named only if it is
// shared, and a pause outweighs both the exact fix and the end time.
it.each<[Partial<LedgerEntry>, string]>([
  [{ placeLabel: 'Alfama', distanceMetres: 2600 }, 'In Alfama, 3 km from you.'],
  [{ placeLabel: 'Alfama', distanceMetres: 0 }, 'In Alfama, nearby.'],
  [{ activity: 'out', glow: 'steady', expiresAt: ahead(60) }, 'Out. Their feeling ends at 22:05.'],
  [{ glow: 'steady', expiresAt: ago(5) }, "Not sharing their place here. Maya's feeling ended at 21:00."],
  [{ shares: none, expiresAt: ago(5) }, 'Not sharing their place here.'],
  [old, 'Was in Alfama.'],
  [{ ...old, exact: fix }, 'Was in Alfama, 870 m from you.'],
  [{ ...old, exact: { ...fix, expiresAt: ago(1) } }, 'Was in Alfama.'],
  [{ ...paused, expiresAt: ahead(60), exact: fix }, 'Paused until 21:40.'],
])('says %j as a sentence', (fields, sentence) => {
  expect(personSentence(maya(fields), here, NOW)).toBe(sentence);
});

const NOT_SHARED = "Maya isn't sharing this with this circle";

// A battery at 0 must read "0%" and not as missing. Shares of null give the same words as sharing
// nothing, and a pause comes before the low battery mode.
it.each<[Partial<LedgerEntry>, place: string, activity: string, battery: string]>([
  [{ placeLabel: 'Alfama', activity: 'gym', batteryPct: 0 }, 'Alfama · 5m ago', 'Gym', '0%'],
  [{ placeLabel: 'Alfama', capturedAt: ago(0) }, 'Alfama · now', 'Not set', 'No update yet'],
  [{ activity: 'gym', expiresAt: ago(5) }, 'No update yet', 'Ended at 21:00', 'No update yet'],
  [{ ...paused, batteryMode: 'low' }, 'Paused until 21:40', 'Paused until 21:40', 'Paused until 21:40'],
  [{ batteryMode: 'low' }, 'No update yet', 'Not set', 'Shared only when low'],
  [{ shares: none, expiresAt: ago(5) }, NOT_SHARED, NOT_SHARED, NOT_SHARED],
  [{ shares: null }, NOT_SHARED, NOT_SHARED, NOT_SHARED],
])('tells of %j row by row', (fields, ...values) => {
  const facts = [placeFact, activityFact, batteryFact].map((fact) => fact(maya(fields), NOW));
  expect(facts.map(({ value }) => value)).toEqual(values);
});
