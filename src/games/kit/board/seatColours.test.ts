/*
 * The digit in each id is the slot it prefers, out of five: b0 finds 0 taken and gets 1, which
 * moves c1 on to 2.
 */
import { expect, it } from 'vitest';
import { seatSlots } from './seatColours';

it.each([
  ['the next free one to whom others came first', ['a0', 'b0', 'c1'], [0, 1, 2]],
  ['none to an empty seat, and the same to somebody on two', ['a3', null, 'a3', 'b4'], [3, null, 3, 4]],
  ['what they like to those for whom none is left', ['a0', 'b1', 'c2', 'd3', 'e4', 'f2'], [0, 1, 2, 3, 4, 2]],
])('gives %s', (_, ids, slots) => {
  expect(seatSlots(ids, (id) => Number(id[1]), 5)).toEqual(slots);
});
