/*
 * Checks that a circle seen once is still offered after a reload with the backend cut off, and
 * that changes made meanwhile show up once it answers again.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { isStored } from './kept';
import { it } from './world';

const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;

it('has the circles of last time when the app opens without a network, and the new ones once it is back', async ({
  backend,
  invite,
}) => {
  const ada = await invite('Ada');
  const id = await ada.register();
  await room(backend.db, 'friends', [{ id }]);

  const { page } = ada;
  await ada.open('/send');
  await page.getByLabel('To Evening', { exact: true }).waitFor();

  // The reload has to wait for this, or there might be nothing kept to show.
  await expect.poll(() => isStored(page, 'Evening')).toBe(true);
  // Requests under these four paths fail, while the page itself still loads.
  await page.context().route(BACKEND, (route) => route.abort());
  await page.reload();
  await page.getByLabel('To Evening', { exact: true }).waitFor();
  await room(backend.db, 'family', [{ id }]);
  await page.context().unroute(BACKEND);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // the app comes to the front
  await page.getByRole('button', { name: 'To Evening. Change' }).waitFor();
});
