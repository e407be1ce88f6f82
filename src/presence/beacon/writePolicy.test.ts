/*
 * Checks when a reading is worth telling, how a place time from the backend is merged into what
 * was told last, and how a place gets its name. The functions take the time as an argument, so a
 * fixed `NOW` is enough and no timers are faked.
 */
import { expect, it } from 'vitest';
import { type LastBeacon, placeLabelOf, type Reading, REFRESH_MS, shouldWrite, withServerPlaceAt } from './writePolicy';

const NOW = 1_800_000_000_000;
const last: LastBeacon = { cell: 'u33dbb', label: 'Mitte', battery: 50, at: NOW - 1000, placeAt: NOW - 60_000 };
const levels = (before: number | null, after: number | null): [Partial<LastBeacon>, Partial<Reading>] => [
  { battery: before },
  { battery: after },
];

// The battery counts when it moves by 5 or more, or crosses 20 or 10, where the mark itself is on
// the low side: 21 to 20 is told, 20 to 19 is not.
it.each<[string, Partial<LastBeacon>, Partial<Reading>, boolean]>([
  ['nothing new', {}, { place: { cell: 'u33dbb', label: 'Mitte' }, battery: 50 }, false],
  ['another name of the same place', {}, { place: { cell: 'u33dbb', label: 'Alexanderplatz' } }, true],
  ['another place', {}, { place: { cell: 'u33dbc', label: 'Mitte' } }, true],
  ['nothing new for long', { at: NOW - REFRESH_MS }, { battery: 50 }, true],
  ['nothing new since a time that is not known', { at: null }, { battery: 50 }, true],
  ['a first battery level', ...levels(null, 50), true],
  ['no battery level', ...levels(50, null), false],
  ['a few percent', ...levels(50, 46), false],
  ['a step', ...levels(19, 14), true],
  ['a step up', ...levels(50, 55), true],
  ['a low battery', ...levels(21, 20), true],
  ['a battery that stays low', ...levels(20, 19), false],
  ['a very low battery', ...levels(11, 10), true],
  ['a battery that recovers', ...levels(10, 11), true],
])('%s is worth telling: %#', (_, before, reading, isWorthIt) => {
  // A row that names no place leaves it null, which doesn't count as another place.
  expect(shouldWrite({ ...last, ...before }, { place: null, battery: null, ...reading }, NOW)).toBe(isWorthIt);
});

it('knows of the newest place that anything has told the backend', () => {
  const { placeAt } = last;
  // `toBe` wants the very same object back, not an equal copy.
  expect(withServerPlaceAt(last, null)).toBe(last);
  // The place known is 60 seconds old, so one from 90 seconds ago doesn't replace it.
  expect(withServerPlaceAt(last, NOW - 90_000)?.placeAt).toBe(placeAt);
  expect(withServerPlaceAt(last, NOW - 30_000)).toEqual({ ...last, placeAt: NOW - 30_000 });
  expect(withServerPlaceAt(null, NOW)).toMatchObject({ cell: null, at: NOW, placeAt: NOW });
});

// Names end at 48 units. After 47 letters a space would fit but is trimmed, and the emoji takes
// two units, so it is dropped whole instead of being split.
it.each([
  [{ district: ' ', city: ' Berlin ' }, 'Berlin'],
  [{ region: 'Brandenburg' }, 'Brandenburg'],
  [{ district: `${'a'.repeat(47)} bc` }, 'a'.repeat(47)],
  [{ district: `${'a'.repeat(47)}🌍` }, 'a'.repeat(47)],
  [{}, null],
  [null, null],
])('names %o "%s"', (place, name) => {
  const none = { district: null, city: null, subregion: null, region: null };
  expect(placeLabelOf(place && { ...none, ...place })).toBe(name);
});
