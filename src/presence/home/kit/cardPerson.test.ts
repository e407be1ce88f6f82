/*
 * Checks what a card tells of a member and, as much, what it holds back when they have paused or
 * their news is old. Entries are made from the shared fake and dated around a fixed NOW, so ages
 * and clock times come out the same on each run. `distanceOf` is tested by itself first, then
 * `cardOf` with its options.
 */
import { expect, it } from 'vitest';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import type { ExactFix } from '@/rooms/ledger/exactFix';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import { cardOf, distanceOf } from './cardPerson';

/**
 * `fields` comes last, so a test can override even the user and the shares that are set here.
 */
const member = (fields: Partial<LedgerEntry> = {}): LedgerEntry => ({
  ...entry(),
  userId: 'user',
  shares: null,
  ...fields,
});
const HERE = { lat: 51.5, lng: -0.12 };
/**
 * Lies 0.01 degrees of latitude due north of HERE, which is about 1,112 metres.
 */
const fix = { lat: 51.51, lng: -0.12, fixedAt: ago(1), expiresAt: ahead(1) } as ExactFix;
const band = (label: string) => ({ kind: 'band', label });

it('measures between exact points, and falls back to the way between cells', () => {
  const near = member({ distanceMetres: 2600, exact: fix });
  // With 0 digits `closeTo` allows less than half a metre either way. The 2,600 metres between
  // cells lose to the exact points as long as both points are there and the fix has not expired.
  expect(distanceOf(near, NOW, HERE)).toEqual({ kind: 'exact', metres: expect.closeTo(1112, 0) });
  expect(distanceOf(near, NOW, null)).toEqual(band('3 km'));
  expect(distanceOf({ ...near, exact: { ...fix, expiresAt: ago(1) } }, NOW, HERE)).toEqual(band('3 km'));
  expect(distanceOf(member({ distanceMetres: 0 }), NOW, HERE)).toEqual(band('nearby'));
  // Each of these hides the distance although the exact fix is still live: a pause, news 121
  // minutes old, and no time of capture at all.
  for (const hidden of [{ darkUntil: ahead(5) }, { capturedAt: ago(121) }, { capturedAt: null }]) {
    expect(distanceOf({ ...near, ...hidden }, NOW, HERE)).toBeNull();
  }
});

it('shows what a member shares now', () => {
  const shared = { glow: 'steady', activity: 'working', placeLabel: 'Yaba', distanceMetres: 2600 } as const;
  const now = member({ ...shared, batteryPct: 19, expiresAt: ahead(60) });
  expect(cardOf(now, NOW)).toMatchObject({
    feeling: { word: 'steady', label: 'calm' },
    line: 'Working, Yaba',
    when: '5m ago',
    figure: { value: '3', unit: 'km' },
    battery: { level: 0.19, low: true, label: '19% battery' },
    live: true,
  });
  // Offline puts a ~ before the figure, and 1,250 stays in metres because `metres` is true by
  // default.
  expect(cardOf(now, NOW, { offline: true, battery: false, distance: { kind: 'exact', metres: 1250 } })).toMatchObject({
    figure: { value: '~1,250', unit: 'm' },
    battery: null,
  });
  // Null is not the same as leaving the option out: a default replaces only undefined, so null
  // shows no figure while an absent distance falls back to the 2,600 metres between cells.
  expect(cardOf(now, NOW, { distance: null })).toMatchObject({ figure: null });
});

it('never denies the place that it tells the distance to', () => {
  const [line, figure] = ['Sharing their place', { value: '1.1', unit: 'km' }];
  // About 1,112 metres, which reads 1.1 km once `metres` is false.
  const distance = distanceOf(member({ exact: fix }), NOW, HERE);
  expect(cardOf(member({ exact: fix }), NOW, { distance, metres: false })).toMatchObject({ line, figure });
});

it('speaks of old news in the past, with the time that they are from', () => {
  // News from 125 minutes before NOW, which is 21:05, so the figure becomes the clock time 19:00
  // instead of a distance.
  const old = member({ placeLabel: 'Yaba', glow: 'steady', batteryPct: 50, distanceMetres: 0, capturedAt: ago(125) });
  const past = { line: 'Was in Yaba', when: null, figure: { value: '19:00', unit: null }, battery: null, live: false };
  expect(cardOf(old, NOW, { offline: true })).toMatchObject(past);
});

// The limit itself is not low: in the low mode 20 stays hidden and 19 shows.
it.each<[Partial<LedgerEntry>, boolean]>([
  [{ batteryMode: 'low', batteryPct: 20 }, false],
  [{ batteryMode: 'low', batteryPct: 19 }, true],
  [{ batteryMode: 'never', batteryPct: 5 }, false],
  [{ batteryPct: 80 }, true],
])('shows the battery of %o: %s', (fields, isShown) => {
  const card = cardOf(member(fields), NOW);
  // Asking for `paused` first narrows the union, as a paused card has no `battery` to read.
  expect(card.paused === undefined && card.battery !== null).toBe(isShown);
});

it('says only until when somebody has paused', () => {
  // Glow and place are filled in to prove that neither reaches the card, and `toEqual` would fail
  // on such an extra field.
  const dark = member({ darkUntil: ahead(55), glow: 'steady', placeLabel: 'Yaba' });
  expect(cardOf(dark, NOW)).toEqual({
    id: 'maya',
    userId: 'user',
    name: 'Maya',
    tone: 'neutral',
    paused: 'Location paused · back at 22:00',
  });
});
