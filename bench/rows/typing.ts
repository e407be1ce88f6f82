/*
 * Compares the main thread's work for a key in the app's composer with that in a plain textarea
 * holding the same long draft. Both pages live in one context and are typed into by turns through
 * `busyByKey`, so the difference is what the app adds to the browser's work.
 */
import { chromium, type Page } from 'playwright';
import { startBackend } from '../../local/backend';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import { busyMs } from '../busyMs';
import type { Measure } from '../run';
import { signedInClient, signIn } from '../signIn';
import { byTurns } from '../timing';

const ROUNDS = 5;
const KEYS = 20;
/**
 * The sentence has 42 characters with its last space, so 360 of them make 15,120.
 */
const DRAFT = 'Some words of an evening, and a few more. '.repeat(360); // 15,000 characters

/** What the app does at each key of a long message, besides the browser's own work of laying out the text. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const [ada, noor] = [await signedInClient(backend, 'ada'), await signedInClient(backend, 'noor')];
  const { id } = await room(backend.db, 'friends', [ada.session.user, noor.session.user]);
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, reducedMotion: 'reduce' });
  const page = await context.newPage();
  await signIn(page, backend.url, 'ada');
  await page.goto(`${backend.url}/thread/${id}`);
  const field = page.getByRole('textbox', { name: 'Message', exact: true });
  await field.fill(DRAFT);

  const bare = await context.newPage();
  // The bare field takes over the computed font and size, so that the same text wraps alike and
  // costs the browser about as much to lay out.
  const look = await field.evaluate((element) => {
    const { font, width, height } = getComputedStyle(element);
    return `font: ${font}; width: ${width}; height: ${height}`;
  });
  await bare.setContent(`<textarea style='${look}'></textarea>`);
  await bare.getByRole('textbox').fill(DRAFT);

  const [ours, theirs] = await byTurns(ROUNDS, [() => busyByKey(page), () => busyByKey(bare)]);
  const against = 'in a bare field';
  add({ name: 'A key in a draft of 15,000 characters', ours, against, theirs, unit: 'ms' });
  await browser.close();
  await backend.close();
};

/** How long the page's main thread works for a key. */
async function busyByKey(page: Page): Promise<number> {
  // The turns alternate between two pages, and a browser may hold back the one that is not in
  // front.
  await page.bringToFront();
  const field = page.getByRole('textbox');
  // Pressed outside the measured part, so that focusing the field is not counted.
  await field.press('End');
  const busy = await busyMs(page, async () => {
    // The letters stay in the draft. Eight turns, three of them to warm up, add 160 to each field,
    // about one in a hundred of its length.
    for (let key = 0; key < KEYS; key++) await field.press('b');
  });
  return busy / KEYS;
}
