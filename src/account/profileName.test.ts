/*
 * Runs both name helpers over tables of inputs: which field a first name is taken from, and where
 * a long name is cut.
 */
import { expect, it } from 'vitest';
import { fitName, givenNameOf } from './profileName';

it.each<[told: Record<string, unknown> | undefined, name: string]>([
  [{ given_name: ' Ada ', full_name: 'Countess Ada' }, 'Ada'],
  [{ given_name: '', full_name: 'Noor van Dam', name: 'N.' }, 'Noor'],
  [{ full_name: 7, name: 'Sam\u00a0Reed' }, 'Sam'],
  [{}, ''],
  [undefined, ''],
])('finds a first name in %o', (told, name) => {
  expect(givenNameOf(told)).toBe(name);
});

// Lengths count UTF-16 units: 23 + 2 and 18 + 8 pass 24, so the emoji is dropped whole, while 16 +
// 8 just fits.
it.each([
  ['short', 'short'],
  ['a'.repeat(30), 'a'.repeat(24)],
  [`${'a'.repeat(23)}👋`, 'a'.repeat(23)],
  [`${'a'.repeat(18)}👩‍👩‍👧`, 'a'.repeat(18)], // eight units that show as one character
  [`${'a'.repeat(16)}👩‍👩‍👧`, `${'a'.repeat(16)}👩‍👩‍👧`],
])('fits %s into a profile', (name, fitting) => {
  expect(fitName(name)).toBe(fitting);
});
