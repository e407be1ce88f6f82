/*
 * Covers three steps of the contrast code: reading colour text, refusing what it can't read, and
 * measuring a foreground over its ground. The strings go in as a token table or a style would
 * write them, and the results are compared exactly.
 */
import { expect, it } from 'vitest';
import { composite, contrastRatio, parse, ratio } from './contrast';

it.each([
  [' RGBA(10, 20, 30, 0.5) ', { r: 10, g: 20, b: 30, a: 0.5 }],
  ['rgb(1,2,3)', { r: 1, g: 2, b: 3, a: 1 }],
  ['rgba(1,2,3,0)', { r: 1, g: 2, b: 3, a: 0 }],
  ['#abc', { r: 170, g: 187, b: 204, a: 1 }],
  ['#FFFFFF80', { r: 255, g: 255, b: 255, a: 128 / 255 }],
])('reads %s', (text, colour) => {
  expect(parse(text)).toEqual(colour);
});

it.each(['#12345', 'blue', '', 'rgb(-1,2,3)'])('refuses "%s"', (text) => {
  expect(() => parse(text)).toThrow(`contrast: cannot parse colour "${text}"`);
});

it('measures contrast as the eye meets it, with the foreground laid over its ground', () => {
  expect(contrastRatio('#FFFFFF', '#000000')).toBe(21);
  expect(contrastRatio('#7A3B78', '#7A3B78')).toBe(1);
  expect(composite('rgba(255,255,255,0.5)', '#000')).toEqual({ r: 127.5, g: 127.5, b: 127.5, a: 1 });
  // An alpha of 1 or more returns the foreground untouched, so the 2 survives here.
  expect(composite('rgba(1,2,3,2)', '#FFFFFF')).toEqual({ r: 1, g: 2, b: 3, a: 2 });
  // Half black over white is grey 127.5, with a contrast near 3.98, which rounds to 4.
  expect(ratio('rgba(0,0,0,0.5)', '#FFFFFF')).toBe(4);
});
