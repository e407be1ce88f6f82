/*
 * Checks `menuTop` with plain numbers, from the roomy cases to menus taller than the room.
 */
import { expect, it } from 'vitest';
import { menuTop } from './menuPlace';

/**
 * With the gap of 8, a menu of 300 may stand from 48 down to 472.
 */
const room = { height: 800, top: 40, bottom: 20 };

it.each([
  ['under a message near the top', 300, { y: 100, height: 60 }, 168],
  ['over one near the bottom', 300, { y: 600, height: 60 }, 292],
  ['at the bottom beside one that leaves no room', 300, { y: 60, height: 700 }, 472],
  ['in the middle without one', 300, null, 250],
  ['under the edge when it is as tall as the window', 790, null, 48],
  ['over the bottom when it is too tall for the window', 790, { y: 60, height: 60 }, -18],
])('stands %s', (_, menu, anchor, top) => {
  expect(menuTop(menu, anchor, room)).toBe(top);
});
