/*
 * Pins down the wording of distances and names in the hero. Measured distances and bands are run
 * through the same functions, because their lines mix both kinds.
 */
import { expect, it } from 'vitest';
import { distanceLine, heroLabel, type HomeDistance, namesLine, sayDistance } from './heroWords';

const band = (label: string): HomeDistance => ({ kind: 'band', label });
const exact = (metres: number): HomeDistance => ({ kind: 'exact', metres });

// Four metres are lifted to the least figure of 10. 995 rounds up to 1,000 yet stays in metres in
// both columns, since the switch to kilometres looks at the distance before rounding.
it.each<[HomeDistance, metres: string, kilometres: string]>([
  [band('nearby'), 'Noor · nearby', 'Noor · nearby'],
  [band('1.0 km'), 'Noor · 1.0 km', 'Noor · 1.0 km'],
  [exact(4), 'Noor · 10 m', 'Noor · 10 m'],
  [exact(850), 'Noor · 850 m', 'Noor · 850 m'],
  [exact(995), 'Noor · 1,000 m', 'Noor · 1,000 m'],
  [exact(1234), 'Noor · 1,230 m', 'Noor · 1.2 km'],
  [exact(1_234_567), 'Noor · 1,234,570 m', 'Noor · 1234.6 km'],
])('%o reads "%s", or "%s" without exact distances', (distance, metres, kilometres) => {
  // True gives the first column and false the second.
  const read = [true, false].map((isExact) => heroLabel('Noor', sayDistance(distance, isExact), false));
  expect(read).toEqual([metres, kilometres]);
});

it('leaves a distance out that is unknown or out of date', () => {
  expect(heroLabel('Noor', null, false)).toBe('Noor');
  expect(heroLabel('Noor', sayDistance(exact(850), true), true)).toBe('Noor');
});

// "All" needs more than one distance and none unknown; otherwise the line tells of the closest. A
// band counts by its number, so 3 km is 3,000 metres: farther than 850, but nearer than 4,000.
it.each<[(HomeDistance | null)[], string | null]>([
  [[], null],
  [[null, null], null],
  [[band('nearby'), band('nearby')], 'All 2 nearby'],
  [[band('3 km'), exact(850)], 'All 2 within 3 km of you'],
  [[exact(4000), band('3 km')], 'All 2 within 4,000 m of you'],
  [[band('12 km')], 'Closest is 12 km away'],
  [[band('12 km'), null, band('nearby')], 'Closest is nearby'],
])('sums %o up as "%s"', (distances, line) => {
  expect(distanceLine(distances, true)).toBe(line);
});

// From three names on, the line gives a count and no names.
it('names the first few people', () => {
  const names = ['Ada', 'Noor', 'Sam'];
  expect([0, 1, 2, 3].map((count) => namesLine(names.slice(0, count)))).toEqual([
    'Just you',
    'You and Ada',
    'You, Ada and Noor',
    'You and 3 others',
  ]);
});
