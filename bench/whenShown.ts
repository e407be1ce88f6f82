/*
 * Polls the page until a message's text is visible above the lower edge of the window, and answers
 * the time by the page's own clock.
 */
import type { Page } from 'playwright';
import { soon } from './soon';

/** The time at which a message can be seen in its chat. */
export async function whenShown(page: Page, text: string): Promise<number> {
  const seen = page.waitForFunction((wanted) => {
    const element = [...document.querySelectorAll('[role=group] [dir=auto]')].findLast(
      (each) => each.textContent === wanted,
    );
    // Without an element the bottom is Infinity, which is never within the window, so the polling
    // goes on.
    const { bottom = Infinity } = element?.getBoundingClientRect() ?? {};
    return element?.checkVisibility({ opacityProperty: true }) && bottom < innerHeight && Date.now();
  }, text);
  const shown = await soon(`“${text}” in a chat`, seen);
  return Number(await shown.jsonValue());
}
