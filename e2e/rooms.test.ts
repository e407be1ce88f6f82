import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;

/** Whether one of the page's databases holds the text. */
const isStored = (page: Page, text: string) =>
  page.evaluate(async (wanted) => {
    const pool = await (await navigator.storage.getDirectory()).getDirectoryHandle('expo-sqlite');
    for await (const file of pool.values()) {
      if (file.kind === 'file' && (await (await file.getFile()).text()).includes(wanted)) return true;
    }
    return false;
  }, text);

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

  await expect.poll(() => isStored(page, 'Evening')).toBe(true);
  await page.context().route(BACKEND, (route) => route.abort());
  await page.reload();
  await page.getByLabel('To Evening', { exact: true }).waitFor();
  await room(backend.db, 'family', [{ id }]);
  await page.context().unroute(BACKEND);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // the app comes to the front
  await page.getByRole('button', { name: 'To Evening. Change' }).waitFor();
});
