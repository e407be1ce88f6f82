/*
 * Checks how a ledger row becomes an entry and what is then concluded from it: row and feeling
 * state, staleness, counts, the newest sign and the next change. Whatever depends on time is given
 * the fixed `NOW`, so a case can sit exactly on a limit or one step past it. Entries start from
 * the defaults of `entry`, captured five minutes earlier and sharing nothing, and a case names
 * just the fields it is about.
 */
import { expect, it } from 'vitest';
import { ago, ahead, entry, NOW } from './presence.fake';
import {
  type BatteryMode,
  feelingState,
  type FeelingState,
  isLowBattery,
  isSharingNow,
  isStale,
  newestLight,
  nextChange,
  type PresenceEntry,
  type RowState,
  rowState,
  sharingCounts,
  showsBattery,
  skyIsStale,
  toEntry,
} from './presence';

it('maps a row of the ledger', () => {
  const row = {
    member_id: 'm1',
    display_name: 'Maya',
    hex_tone: 'rose',
    photo_path: 'u1/1.jpg',
    glow: 'wired',
    activity: 'gym',
    place_label: 'Lagos',
    place_kind: 'neighbourhood',
    geohash6: 's14mhs',
    distance_m: 0,
    battery_pct: 0,
    captured_at: '2026-05-01T19:00:00.123456+00:00',
    expires_at: null,
    dark_until: null,
  };
  // A distance and a battery of 0 must come through as 0, because null stands for having no value.
  expect(toEntry(row, 'm1')).toEqual({
    memberId: 'm1',
    displayName: 'Maya',
    tone: 'rose',
    photoUri: 'u1/1.jpg',
    glow: 'wired',
    activity: 'gym',
    placeLabel: 'Lagos',
    placeKind: 'neighbourhood',
    geohash6: 's14mhs',
    distanceMetres: 0,
    batteryPct: 0,
    capturedAt: '2026-05-01T19:00:00.123456+00:00',
    expiresAt: null,
    darkUntil: null,
    isSelf: true,
  });
  expect(toEntry(row, null).isSelf).toBe(false);
});

it('reads nothing into a row that cannot be trusted', () => {
  const nothing = entry({ memberId: '', displayName: '', tone: 'neutral', capturedAt: null });
  const columns =
    'member_id display_name hex_tone photo_path glow activity place_label place_kind geohash6 distance_m battery_pct captured_at expires_at dark_until';
  const filledWith = (value: unknown) => Object.fromEntries(columns.split(' ').map((column) => [column, value]));
  // One bad value fills all the columns at once, and each must fall back to its empty form. -1 is
  // a proper number, but distance and battery both refuse what is below 0.
  for (const value of [undefined, null, {}, [1], true, '', -1, Number.NaN, 'x'.repeat(100_000)]) {
    expect(toEntry(filledWith(value), null), `${value}`).toEqual(nothing);
  }
});

// An end that equals `NOW` has already passed: darkness needs a `darkUntil` later than now, and a
// feeling expires at `expiresAt` itself. The first case shows darkness outranking a live feeling
// in the row state, while the feeling state takes no notice of it.
it.each<[Partial<PresenceEntry>, RowState, FeelingState]>([
  [{ glow: 'low', darkUntil: ahead(1) }, 'dark', 'lit'],
  [{ glow: 'low', darkUntil: ago(0) }, 'lit', 'lit'],
  [{ capturedAt: null }, 'silent', 'unset'],
  [{ glow: 'low', expiresAt: ahead(1) }, 'lit', 'lit'],
  [{ glow: 'low', expiresAt: ago(0) }, 'faded', 'expired'],
  [{}, 'faded', 'unset'],
])('%o is %s, the feeling %s', (fields, row, feeling) => {
  expect(rowState(entry(fields), NOW)).toBe(row);
  expect(feelingState(entry(fields), NOW)).toBe(feeling);
});

it('tells a feeling that is kept back from one that has ended', () => {
  const ended = entry({ glow: 'low', expiresAt: ago(1) });
  expect(feelingState({ ...ended, shares: { glow: false } }, NOW)).toBe('unshared');
  expect(feelingState({ ...ended, shares: { glow: true } }, NOW)).toBe('expired');
  expect(feelingState({ ...ended, shares: null }, NOW)).toBe('expired');
});

it('counts a capture as stale after two hours', () => {
  // 120 minutes are exactly 7,200,000 ms, which is not yet more than the limit; one millisecond
  // more is.
  expect([ago(120), ago(120, 1), null].map((capture) => isStale(capture, NOW))).toEqual([false, true, true]);
});

it('counts who shares, and goes by the own switch for the user alone', () => {
  const me = entry({ isSelf: true, batteryPct: 0, darkUntil: ahead(60) }); // the row is older than the switch
  const dark = entry({ placeLabel: 'Lagos', darkUntil: ahead(60) });
  const stale = entry({ placeLabel: 'Lagos', capturedAt: ago(121) });
  const over = entry({ glow: 'low', activity: 'gym', expiresAt: ago(1) });
  // A battery of 0 is enough for `me` to count as sharing, since it is compared with null. `over`
  // has a fresh capture, but its feeling and activity have ended and nothing else is left.
  expect([me, dark, stale, over].map((one) => isSharingNow(one, NOW))).toEqual([true, false, false, false]);
  expect(sharingCounts([me, dark, stale, over], NOW)).toEqual({ sharing: 1, paused: 1 });
  expect(sharingCounts([me, dark, stale, over], NOW, true)).toEqual({ sharing: 0, paused: 2 });
});

it('finds the newest sign of the others', () => {
  const mine = entry({ isSelf: true, capturedAt: ago(1) });
  const dark = entry({ capturedAt: ago(2), darkUntil: ahead(1) });
  const never = entry({ capturedAt: null });
  expect(newestLight([mine, dark, never], NOW)).toBeNull();
  // Having no sign at all doesn't make the sky stale, although `isStale` calls a missing capture
  // stale.
  expect(skyIsStale([mine, dark, never], NOW)).toBe(false);
  const others = [
    never,
    entry({ capturedAt: ago(300) }),
    entry({ capturedAt: ago(130) }),
    entry({ capturedAt: ago(200) }),
  ];
  expect(newestLight([mine, dark, ...others], NOW)).toBe(ago(130));
  expect(skyIsStale([mine, dark, ...others], NOW)).toBe(true);
});

it('tells when to look again', () => {
  const entries = [entry({ capturedAt: ago(60) }), entry({ expiresAt: ago(0), darkUntil: ahead(90) })];
  // The first capture turns stale 120 - 60 = 60 minutes from now, before the second entry's
  // darkness ends at 90 and its capture ages out at 115. Its `expiresAt` equals now, so it no
  // longer lies ahead.
  expect(nextChange(entries, NOW)).toBe(Date.parse(ahead(60)));
  expect(nextChange(entries, NOW, [null, ahead(7), undefined])).toBe(Date.parse(ahead(7)));
  expect(nextChange([entry({ capturedAt: ago(120) })], NOW)).toBeNull();
});

it.each<[number | null, BatteryMode, boolean]>([
  [null, 'always', false],
  [5, 'never', false],
  [100, 'always', true],
  [20, 'low', false],
  [19, 'low', true],
])('a battery at %s percent with the mode "%s" shows: %s', (pct, mode, shows) => {
  expect(showsBattery(pct, mode)).toBe(shows);
});

it('warns of a low battery only while the news is fresh', () => {
  const low = { batteryPct: 10 };
  const rows = [low, { batteryPct: 11 }, { ...low, capturedAt: ago(121) }, { ...low, darkUntil: ahead(1) }];
  expect(rows.map((fields) => isLowBattery(entry(fields), NOW))).toEqual([true, false, false, false]);
});
