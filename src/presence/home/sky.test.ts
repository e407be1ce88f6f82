/*
 * Checks how a circle is summed up for one moment: which situation wins when several hold, and
 * when a low battery is worth a warning. Members are built from the shared fake entry, and all
 * times are counted from its fixed now.
 */
import { expect, it } from 'vitest';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import { circleCaption, type Situation } from './captions';
import { skyOf } from './sky';

const member = (memberId: string, fields: Partial<LedgerEntry> = {}): LedgerEntry => ({
  ...entry({ memberId }),
  userId: memberId,
  shares: null,
  ...fields,
});
const here = { isPaused: false, isOffline: false, isReading: false, point: null };

// The first row is paused, offline and silent at once, and the pause wins. News of 119 and 121
// minutes lies on either side of the limit for silence. Stale and fresh share a title, so the
// situation is compared as well.
it.each<[string, Partial<typeof here>, minutes: number, Situation, title: string]>([
  ['the user has paused', { isPaused: true, isOffline: true }, 121, 'paused', 'Distances hidden'],
  ['the phone is offline', { isOffline: true }, 121, 'offline', 'Last known spots'],
  ['nobody was heard of for long', {}, 121, 'stale', 'Family'],
  ['the phone still shows how they were last time', { isReading: true }, 121, 'fresh', 'Family'],
  ['all is well', {}, 119, 'fresh', 'Family'],
])('tells when %s', (_, viewer, minutes, situation, title) => {
  const sky = skyOf([member('me', { isSelf: true }), member('noor', { capturedAt: ago(minutes) })], NOW, {
    ...here,
    ...viewer,
  });
  expect(sky.situation).toBe(situation);
  const { newest } = sky;
  expect(circleCaption(sky.situation, { name: 'Family', distances: [], exact: true, newest }, NOW).title).toBe(title);
});

it('warns of a low battery while it is news', () => {
  const low = (fields: Partial<LedgerEntry>) => skyOf([member('noor', { batteryPct: 10, ...fields })], NOW, here).low;
  expect(low({ capturedAt: ago(60) })).toBeDefined();
  // Ten percent still warns and eleven doesn't. Old news or a running pause ends the warning too.
  for (const fields of [{ batteryPct: 11 }, { capturedAt: ago(180) }, { darkUntil: ahead(5) }]) {
    expect(low(fields)).toBeUndefined();
  }
});
