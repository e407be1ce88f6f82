/*
 * Checks which letter a hexagon shows, and that a row of them grows without disturbing those
 * already there. The row reads its length from a store, so the test adds people by setting a
 * number. Frames are held and passed on by hand, so that a hexagon can be measured while it is
 * still growing.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { createStore, useStore } from '@/store';
import { holdFrames } from '@/testing/frames';
import { show } from '@/testing/stage';
import { Hex } from './Hex';
import { HexStack } from './HexStack';

let frames: ReturnType<typeof holdFrames>;
let leave = () => {};
beforeEach(() => void (frames = holdFrames()));
afterEach(() => {
  leave();
  frames.release();
});

const letters = () => [...document.querySelectorAll('[aria-hidden=true] > [dir=auto]')];
const read = () => letters().map((letter) => letter.textContent);

// The emoji is several code points joined into one sign and must not be cut. A count such as +12
// stays whole.
it.each([
  ['ada lovelace', 'A'],
  ['👩‍👩‍👧 us', '👩‍👩‍👧'],
  ['+12', '+12'],
  ['', ''],
])('shows %j as %j', async (letter, shown) => {
  leave = show(<Hex letter={letter} size={40} />);
  await expect.poll(read).toEqual([shown]);
});

const count = createStore(0);
const names = ['Ada', 'Ben', 'Cleo', 'Dan', 'Eve', 'Finn'];
const Stack = () => <HexStack people={names.slice(0, useStore(count)).map((letter) => ({ letter, tone: 'sage' }))} />;

/** How large each hexagon of the row is drawn. */
const scales = () =>
  letters().map((letter) => {
    // The scale sits two elements above the letter. `a` is the horizontal scale of the matrix, and
    // 1 where there is no transform.
    const place = letter.parentElement?.parentElement;
    return place ? new DOMMatrix(getComputedStyle(place).transform).a : 0;
  });

it('counts whom it has no room for, and lets only those zoom in who join', async () => {
  count.set(3);
  leave = show(<Stack />);
  await expect.poll(read).toEqual(['A', 'B', 'C']);
  await frames.pass(8);
  expect(scales()).toEqual([1, 1, 1]);

  count.set(4);
  await expect.poll(read).toEqual(['A', 'B', 'C', 'D']);
  await frames.pass(8);
  expect(scales().slice(0, 3)).toEqual([1, 1, 1]);
  expect(scales()[3]).toBeLessThan(0.9);
  await frames.pass(300);
  expect(scales()).toEqual([1, 1, 1, 1]);

  // Four have room, and a fifth place counts the rest: 6 - 4 = 2.
  count.set(6);
  await expect.poll(read).toEqual(['A', 'B', 'C', 'D', '+2']);
});
