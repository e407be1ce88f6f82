/*
 * Checks the stored outlines against freshly computed ones, so a change to the mark's numbers
 * fails until they are redrawn.
 */
import { expect, it } from 'vitest';
import { markOutlines } from '../src/design/brand/markOutlines';
import { drawMark } from './mark';

it('keeps the outlines that the numbers of the mark give, and they cover the box it is placed by', () => {
  expect(markOutlines, 'Run: npx tsx tools/mark.ts').toEqual(drawMark());
  // Left, top, right and bottom, rim included; both middles come to 60.
  expect(markOutlines.ink).toEqual([6, 20.49, 114, 99.51]);
});
