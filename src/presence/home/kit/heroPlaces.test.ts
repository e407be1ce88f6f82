import { expect, it } from 'vitest';
import { heroHeight, heroPlaces } from './heroPlaces';

it.each([1, 2, 3, 4, 5])('keeps the names of %s people inside the hero', (count) => {
  const lowest = Math.max(...heroPlaces(count, 346).map(({ y }) => y));
  expect(heroHeight(count)).toBeGreaterThan(lowest + 24 + 16); // a name of one line begins 24 below the centre
});
