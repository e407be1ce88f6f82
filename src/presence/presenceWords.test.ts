/*
 * Checks the words that tell of a member: the sentence on what they do, the whole row as it is
 * spoken, and distance, age and clock. Entries are built on the shared fake one, whose now is
 * 21:05, so a pause of 60 minutes ends at 22:05.
 */
import { expect, it } from 'vitest';
import type { PresenceEntry } from '@/rooms/ledger/presence';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import { describePresence, formatDistance, glowLabel, rowAccessibilityLabel } from './presenceWords';
import { clockOf, formatAge } from '@/backend/models/time';

const home = { placeLabel: 'Home', placeKind: 'saved_place' };
const at = (placeLabel: string) => ({ placeLabel, placeKind: 'neighbourhood' });

// Each row is read in the present and in the past. Pauses, missing updates and an unshared place
// stay the same in both. A place that starts with "the" takes "on" after a comma, but not after
// "in". An activity that expires at this very moment no longer counts, which leaves only the
// place.
it.each<[Partial<PresenceEntry>, string, string]>([
  [{ darkUntil: ahead(60) }, 'Paused until 22:05', 'Paused until 22:05'],
  [{ darkUntil: ahead(24 * 60) }, 'Paused until 21:05 tomorrow', 'Paused until 21:05 tomorrow'],
  [{ capturedAt: null }, 'No update yet', 'No update yet'],
  [{ capturedAt: null, isSelf: true }, 'Set your feeling', 'Set your feeling'],
  [{ ...home, activity: 'commuting' }, 'Home, commuting', 'Was home, commuting'],
  [{ ...at('the bus'), activity: 'working' }, 'Working, on the bus', 'Was working, on the bus'],
  [{ ...at('On the Hill'), activity: 'working' }, 'Working, On the Hill', 'Was working, On the Hill'],
  [{ ...at('the cottage'), activity: 'resting' }, 'Resting in the cottage', 'Was resting in the cottage'],
  [{ ...at('Yaba'), activity: 'gym' }, 'At the gym in Yaba', 'Was at the gym in Yaba'],
  [{ activity: 'gym' }, 'At the gym', 'Was at the gym'],
  [{ ...at('Lagos'), activity: 'out', expiresAt: ago(0) }, 'In Lagos', 'Was in Lagos'],
  [home, 'At Home', 'Was at Home'],
  [{}, 'Not sharing their place here', 'Not sharing their place here'],
  [{ geohash6: 'u33dbb' }, 'Sharing their place', 'Was sharing their place'],
])('%o reads "%s", later "%s"', (fields, sentence, later) => {
  expect(describePresence(entry(fields), NOW)).toBe(sentence);
  expect(describePresence(entry(fields), NOW, { past: true })).toBe(later);
});

it('speaks a row', () => {
  const fresh = entry({ ...at('Lagos'), glow: 'tender', batteryPct: 12 });
  expect(rowAccessibilityLabel(fresh, '3 km', '5m', NOW)).toBe(
    'Maya, sensitive, In Lagos, 3 km away, 5m ago, battery 12 percent',
  );
  expect(rowAccessibilityLabel({ ...fresh, isSelf: true }, 'nearby', 'now', NOW, 'low')).toBe(
    'You, sensitive, In Lagos, nearby, just now, battery 12 percent, low battery',
  );
  // News three hours old turns to the past tense and tells its clock time in place of the age.
  expect(rowAccessibilityLabel({ ...fresh, capturedAt: ago(180) }, null, '3h', NOW, 'never')).toBe(
    'Maya, sensitive, Was in Lagos, last update 18:05',
  );
  // A pause leaves out the feeling, though the entry still has one.
  expect(rowAccessibilityLabel({ ...fresh, darkUntil: ahead(55) }, null, null, NOW, 'never')).toBe(
    'Maya, Paused until 22:00',
  );
});

// Below 2 km it goes by halves, up to 20 by whole kilometres, then by fives: 22.5 / 5 = 4.5 rounds
// to 5, so 25.
it.each<[number | null, string | null]>([
  [null, null],
  [249, 'nearby'],
  [250, '0.5 km'],
  [1_900, '2.0 km'],
  [2_500, '3 km'],
  [20_400, '20 km'],
  [22_500, '25 km'],
])('%s metres read %s', (metres, words) => {
  expect(formatDistance(metres)).toBe(words);
});

// A time still ahead reads as now, and ages round down: 90 minutes are 1h.
it.each<[string | null, string | null]>([
  [null, null],
  ['no time', null],
  [ahead(5), 'now'],
  [ago(59), '59m'],
  [ago(90), '1h'],
  [ago(24 * 60), '1d'],
])('%s is %s ago', (time, age) => {
  expect(formatAge(time, NOW)).toBe(age);
});

it('writes the clock without a leading zero, and nothing for no time', () => {
  // Built from local parts, so it holds in whatever time zone the test runs.
  expect(clockOf(new Date(2026, 0, 1, 9, 5).toISOString())).toBe('9:05');
  expect(clockOf('no time')).toBe('');
});

it('gives a feeling without words as it is', () => {
  // Plain objects inherit a "constructor", so a bare lookup would find a function there instead of
  // no label.
  expect(['steady', 'sparkly', 'constructor'].map(glowLabel)).toEqual(['calm', 'sparkly', 'constructor']);
});
