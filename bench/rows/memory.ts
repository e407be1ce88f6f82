import { chromium } from 'playwright';
import { startBackend } from '../../local/backend';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import type { Measure } from '../run';
import { signIn } from '../signIn';
import { whenShown } from '../whenShown';

const EARLY = 4;
const LATE = 20;
const MESSAGES = 40;
const SETTLES_MS = 4000;

/** What an evening in the chats leaves behind: a page that holds more after each visit ends up slow, and then ended. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const page = await (
    await browser.newContext({ viewport: { width: 390, height: 844 }, permissions: ['notifications'] })
  ).newPage();
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  await signIn(page, backend.url, 'ada');

  let visits = 0;
  /** Goes into a circle where much is said, says something too, and comes home again. */
  async function visit() {
    await page.getByRole('tab', { name: /^Circles/ }).click();
    await page.getByRole('tab', { name: /^Groups/ }).click();
    await page
      .getByRole('button', { name: /^Kitchen table, / })
      .last() // the home tab lists it too
      .click();
    const text = `Visit ${++visits}`;
    await page.getByRole('textbox', { name: 'Message', exact: true }).fill(text);
    await page.getByRole('button', { name: 'Send', exact: true }).click();
    await whenShown(page, text);
    for (let i = 1; i <= MESSAGES; i++) {
      await backend.db.query(
        `insert into messages (constellation_id, sender_member_id, body)
          select constellation_id, m.id, $1 from memberships m join profiles p on p.id = user_id
          where display_name = 'Noor' and room_kind = 'friends'`,
        [`${text}, ${i}`],
      );
    }
    await whenShown(page, `${text}, ${MESSAGES}`);
    await page.getByRole('button', { name: /^Back/ }).last().click();
    await page.getByRole('tab', { name: /^Home/ }).click();
  }

  /** What is left once nothing is under way and what nobody needs has been cleared away. */
  async function heldAfter(count: number) {
    while (visits < count) await visit();
    await page.waitForTimeout(SETTLES_MS);
    await devtools.send('HeapProfiler.collectGarbage');
    const { metrics } = await devtools.send('Performance.getMetrics');
    return (name: string) => metrics.find((metric) => metric.name === name)?.value ?? Number.NaN;
  }

  const [early, late] = [await heldAfter(EARLY), await heldAfter(LATE)];
  const against = `after ${EARLY}`;
  const of = (name: string) => ({ ours: late(name), against, theirs: early(name) });
  const [heap, earlyHeap] = [late, early].map((held) => held('JSHeapUsedSize') / 1000);
  add({ name: `Memory after ${LATE} visits to a chat`, ours: heap ?? 0, against, theirs: earlyHeap ?? 0, unit: 'kB' });
  add({ name: 'Elements that the page holds then', ...of('Nodes'), unit: 'elements' });
  add({ name: 'Listeners that it holds then', ...of('JSEventListeners'), unit: 'listeners' });
  await browser.close();
  await backend.close();
};
