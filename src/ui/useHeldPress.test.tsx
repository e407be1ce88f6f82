/*
 * Tries useHeldPress in a real browser, through a button that counts up to a maximum. The count is
 * read back from the button's text, so each check covers the hook and the redraw together.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Press } from '@/design/motion/Press';
import { show } from '@/testing/stage';
import { useHeldPress } from './useHeldPress';

/**
 * Does nothing until a test has shown something, so the clean-up can run even if showing fails.
 */
let leave = () => {};
afterEach(() => leave());

function Counter({ max }: { max: number }) {
  const [count, setCount] = useState(0);
  const isFull = count >= max;
  // Each step sets count + 1 from the latest render, so a held press must call the newest callback
  // to get past one step.
  return (
    <Press
      {...useHeldPress(() => setCount(count + 1), isFull)}
      disabled={isFull}
      accessibilityRole="button"
      accessibilityLabel="More"
    >
      <Text>{count}</Text>
    </Press>
  );
}

const more = () => page.getByRole('button', { name: 'More' }).element();
const count = () => Number(more().textContent);
const finger = (type: 'mousedown' | 'mouseup') =>
  more().dispatchEvent(new MouseEvent(type, { bubbles: true, buttons: 1 }));
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));

it('acts once for a press, and over and over for a held one until the finger goes up or nothing is left', async () => {
  leave = show(<Counter max={12} />);
  await page.getByRole('button', { name: 'More' }).click();
  await pause(500);
  expect(count()).toBe(1);
  finger('mousedown');
  await expect.poll(count, { interval: 10 }).toBeGreaterThan(3);
  finger('mouseup');
  await pause(50);
  // Read only after a short pause, so a step still being drawn at release isn't taken for a later
  // one.
  const reached = count();
  await pause(300);
  expect(count()).toBe(reached);
  finger('mousedown');
  await expect.poll(count).toBe(12);
  await pause(200);
  expect(count()).toBe(12);
});
