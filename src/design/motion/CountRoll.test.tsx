import { afterEach, beforeEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { createStore, useStore } from '@/store';
import { holdFrames } from '@/testing/frames';
import { show } from '@/testing/stage';
import { CountRoll } from './CountRoll';

let frames: ReturnType<typeof holdFrames>;
let leave = () => {};
beforeEach(() => {
  frames = holdFrames();
});
afterEach(() => {
  leave();
  frames.release();
});

const value = createStore('');
const Count = () => <CountRoll value={useStore(value)} s="badge" />;

/** Which digit each column shows, in parts while it rolls. */
const shown = () =>
  [...document.querySelectorAll('[aria-hidden=true] [style*=transform]')].map(
    (column) => -new DOMMatrix(getComputedStyle(column).transform).f / 12, // the style's line height
  );

it('is a plain text until it changes, and then rolls from there', async () => {
  value.set('9');
  leave = show(<Count />);
  await expect.element(page.getByText('9', { exact: true })).toBeVisible();
  expect(shown()).toEqual([]);

  value.set('10');
  await expect.element(page.getByText('10', { exact: true })).toBeInTheDocument(); // for screen readers
  expect(shown()).toEqual([1, 9]);
  await frames.pass(50);
  expect(shown()[1]).toBeGreaterThan(0);
  expect(shown()[1]).toBeLessThan(9);
  await frames.pass(320);
  expect(shown().map(Math.abs)).toEqual([1, 0]);
});

it('puts a digit down that comes back, whatever stood there before', async () => {
  value.set('19');
  leave = show(<Count />);
  await expect.element(page.getByText('19')).toBeVisible();
  value.set('8');
  await expect.poll(shown).toHaveLength(1);
  await frames.pass(400);
  value.set('38');
  await expect.poll(shown).toEqual([3, 8]);
  await frames.pass(50);
  expect(shown()).toEqual([3, 8]);
});
