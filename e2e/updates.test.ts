/*
 * Tests that an open page moves to a new build only after its user was away for more than a
 * minute. The answer for `/` is altered to look like a newer build, the page's clock is wound
 * forward until the app has asked for it, and then the window is hidden and shown again. A mark on
 * `window` tells whether the page was loaded anew.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it, pollAhead } from './world';

/** Lets the page believe that it is behind other windows, or in front again. */
const turnTo = (page: Page, state: 'hidden' | 'visible') =>
  page.evaluate((value) => {
    // An own property hides the browser's read-only one. It must be configurable, or the second
    // call would throw.
    Object.defineProperty(document, 'visibilityState', { value, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  }, state);

it('starts a new build when somebody comes back after a minute, in the same chat and with what they had written', async ({
  invite,
  backend,
}) => {
  const ada = await invite('Ada');
  const choir = await room(backend.db, 'friends', [{ id: await ada.register() }]);
  const { page } = ada;
  await page.clock.install();
  await ada.open(`/thread/${choir.id}`);
  const words = page.getByRole('textbox');
  await words.fill('See you at');
  const isOldPage = () => page.evaluate(() => 'isOld' in window);
  await page.evaluate(() => Object.assign(window, { isOld: true }));

  // Every build gives its scripts new names.
  let looks = 0;
  // The chat's address isn't altered, so the reload gets scripts that exist.
  await page.route('/', async (route) => {
    looks++;
    const answer = await route.fetch();
    await route.fulfill({
      response: answer,
      body: (await answer.text()).replace(/index-[\w-]+\.js/g, 'index-newer.js'),
    });
  });
  const looksLater = async () => {
    await page.clock.fastForward('10:10');
    return looks;
  };
  await expect.poll(looksLater, { interval: 1_000 }).toBeGreaterThan(0);

  async function away(ms: number) {
    await turnTo(page, 'hidden');
    await page.clock.fastForward(ms);
    await turnTo(page, 'visible');
  }
  // 59 and 61 seconds lie on either side of the minute: the first absence must change nothing.
  await away(59_000);
  await page.clock.runFor(1_000);
  expect(await isOldPage()).toBe(true);
  await away(61_000);
  // Reading fails while the page is being replaced. That counts as still old, so the polling goes
  // on.
  await pollAhead(page, () => isOldPage().catch(() => true)).toBe(false);
  expect(new URL(page.url()).pathname).toBe(`/thread/${choir.id}`);
  await expect.poll(() => words.inputValue()).toBe('See you at');
});
