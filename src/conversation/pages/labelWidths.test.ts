/*
 * Checks the width arithmetic for tabs, grids and text without drawing anything.
 */
import { expect, it } from 'vitest';
import { cellLayout, effectiveScale, gridColumns, textWidth, widestWord } from './labelWidths';

const CALLS = ['All', 'Missed', 'Outgoing'];

// The labels need 27, 53 and 67, together 147. A row of 150 has 3 to spare, 1 for each; at 130 it
// scrolls, and "All" grows to the rounded-up even share of 44.
it.each([
  ['all alike where they fit', CALLS, 300, { scroll: false, widths: [100, 100, 100] }],
  ['as each needs where the row is enough', CALLS, 150, { scroll: false, widths: [28, 54, 68] }],
  ['wider than the row, which then scrolls', CALLS, 130, { scroll: true, widths: [44, 53, 67] }],
])('makes cells %s', (_, labels, width, layout) => {
  expect(cellLayout(labels, width, 'meta', 1, 6)).toEqual(layout);
});

it('makes an even grid', () => {
  // Four would fit, but five cells need two rows anyway, and three columns fill those more evenly.
  expect(gridColumns(330, 72, 12, 5)).toEqual({ columns: 3, cell: 102 });
  expect(gridColumns(330, 72, 12, 4)).toEqual({ columns: 4, cell: 73.5 });
  expect(gridColumns(0, 72, 12, 5)).toEqual({ columns: 1, cell: 72 });
});

it('measures emoji as the widest letter, and kickers in capitals', () => {
  expect(textWidth('👋', 'body')).toBeCloseTo((2_063 / 2_000) * 14);
  expect(textWidth('new', 'kicker')).toBe(textWidth('NEW', 'kicker'));
  expect(widestWord(' \n', 'body')).toBe(0);
  expect([effectiveScale(0, 1.5), effectiveScale(2.2, 1.5), effectiveScale(2.2, 0.8)]).toEqual([1, 1.5, 2.2]);
});
