/*
 * Runs the legal page in a real browser, because the test measures where a row stands on the
 * screen. It opens a section of the second text while one of the first is open, then closes it
 * again, and reads the open rows from their aria-expanded attribute.
 */
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { SECTIONS } from '../legal/privacyPolicy';
import { TERMS_SECTIONS } from '../legal/termsOfUse';
import { LegalScreen } from './LegalScreen';

/**
 * Does nothing until show returns the real one, so that afterEach can call it even if the test
 * stops before that.
 */
let release = () => {};
afterEach(() => release());

const titleOf = (sections: typeof SECTIONS, id: string) => sections.find((section) => section.id === id)?.title ?? '';
const head = (title: string) => page.getByRole('button', { name: title, exact: true });
const openHeads = () =>
  [...document.querySelectorAll('[aria-expanded=true]')].map((element) => element.getAttribute('aria-label'));

it('shows one section at a time of both texts, and keeps the pressed title where it was pressed', async ({
  onTestFinished,
}) => {
  const style = document.head.appendChild(document.createElement('style'));
  style.textContent = '* { overflow-anchor: none }'; // this browser would hold the place by itself
  onTestFinished(() => style.remove());
  release = show(<LegalScreen />);
  const collect = titleOf(SECTIONS, 'collect');
  const changes = titleOf(TERMS_SECTIONS, 'changes');
  await expect.element(head(collect)).toBeVisible();
  // Nothing was pressed yet: this is the section that the page opens with.
  expect(openHeads()).toEqual([collect]);

  const pressed = head(changes).element();
  // NaN until the press. If the listener never ran, the comparison below would fail, as nothing is
  // close to NaN.
  let top = NaN; // where the finger meets it: the click itself may have to scroll there first
  pressed.addEventListener('pointerdown', () => ({ top } = pressed.getBoundingClientRect()), { once: true });
  await head(changes).click();
  await expect.poll(openHeads).toEqual([changes]);
  // A precision of -2 allows a difference below 50 pixels, half of 10 to the power of 2.
  expect(pressed.getBoundingClientRect().top).toBeCloseTo(top, -2); // the page may still be arriving

  // A second press on the open title closes it and opens no other.
  await head(changes).click();
  await expect.poll(openHeads).toEqual([]);
});
