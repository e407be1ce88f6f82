import { chromium } from 'playwright';
import { startBackend } from '../../local/backend';
import { builtApp } from '../../tools/builtApp';
import { chromiumOptions } from '../../tools/chromium.mts';
import { busyMs } from '../busyMs';
import type { Measure } from '../run';
import { signIn } from '../signIn';

const SECONDS = 10;
/** Of a minute. More warms a phone in the hand. */
const AIM_MS = 5_000;

/** Most of the time somebody looks at a screen on which nothing happens. */
export const measure: Measure = async (add) => {
  const backend = await startBackend({ app: await builtApp('web', console.log), seed: true });
  const browser = await chromium.launch(chromiumOptions());
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
  await signIn(page, backend.url, 'ada');
  for (const [tab, path] of Object.entries({ Home: 'sky', Circles: 'signals', Couples: 'us', You: 'you' })) {
    await page.goto(`${backend.url}/${path}`);
    await page.waitForTimeout(4_000); // until all has arrived
    add({
      name: `A minute of rest on ${tab}, in script and drawing`,
      ours: (await busyMs(page, () => page.waitForTimeout(SECONDS * 1_000))) * (60 / SECONDS),
      against: 'the aim',
      theirs: AIM_MS,
      unit: 'ms',
    });
  }
  await browser.close();
  await backend.close();
};
