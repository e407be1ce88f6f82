import type { Page } from 'playwright';

/** How long the page's main thread works, in script and drawing, while something goes on. */
export async function busyMs(page: Page, meanwhile: () => Promise<unknown>): Promise<number> {
  const client = await page.context().newCDPSession(page);
  await client.send('Performance.enable', { timeDomain: 'threadTicks' });
  const total = async () => {
    const { metrics } = await client.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1_000;
  };
  const before = await total();
  await meanwhile();
  const busy = (await total()) - before;
  await client.detach();
  return busy;
}
