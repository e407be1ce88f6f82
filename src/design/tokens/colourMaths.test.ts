import { expect, it } from 'vitest';
import { alpha } from './colourMaths';

it.each<[string, number, string]>([
  ['#7A3B78', 0.35, 'rgba(122,59,120,0.35)'],
  ['#abc', 0.5, 'rgba(170,187,204,0.5)'],
  ['rgba(255,255,255,0.09)', 2, 'rgba(255,255,255,1)'],
  ['rgb(1, 2.5, 3)', -1, 'rgba(1,2.5,3,0)'],
  ['#000000', Number.NaN, 'rgba(0,0,0,0)'],
  ['#000000', 1e-9, 'rgba(0,0,0,0)'],
  // Names of three and six letters look like hex colours at first sight.
  ['red', 0.5, 'red'],
  ['orange', 0.5, 'orange'],
  ['#11223344', 0.5, '#11223344'],
  ['', 0.5, ''],
])('reads "%s" at %s as "%s"', (colour, opacity, result) => {
  expect(alpha(colour, opacity)).toBe(result);
});
