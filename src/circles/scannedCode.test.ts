/*
 * Pins down which texts count as a link to the app's site, and how the code in it is tidied.
 */
import { expect, it } from 'vitest';
import { parseScanned } from './scannedCode';

const SITE = 'https://velmora.example';

// Length is measured before hyphens go, so `----` passes with four characters and leaves an empty
// code. `/C/` fits the pattern, which ignores case, but is refused by the exact check of the path.
it.each<[string, ReturnType<typeof parseScanned>]>([
  [` ${SITE}/j/ab-c23d `, { kind: 'circle', code: 'ABC23D' }],
  ['https://VELMORA.example/c/Ada234/', { kind: 'person', code: 'ADA234' }],
  [`${SITE}/c/----`, { kind: 'person', code: '' }],
  [`${SITE}/c/abc`, null],
  [`${SITE}/c/${'a'.repeat(33)}`, null],
  [`${SITE}/C/abcd`, null],
  ['HTTPS://velmora.example/c/abcd', null],
  ['http://velmora.example/c/abcd', null],
  ['https://velmora.example:8443/c/abcd', null],
  ['https://velmora.example.org/c/abcd', null],
  [`${SITE}/c/abcd?x=1`, null],
  [`${SITE}/c/abcd#x`, null],
  [`${SITE}/c/abcd/more`, null],
  [`https://x@velmora.example/c/abcd`, null],
  ['a'.repeat(4_000), null],
])('reads %s', (text, found) => {
  expect(parseScanned(text, SITE)).toEqual(found);
});

it('takes the address of one’s own machine, too', () => {
  expect(parseScanned('http://localhost:4400/j/abcd23', 'http://localhost:4400')).toEqual({
    kind: 'circle',
    code: 'ABCD23',
  });
});
