/*
 * Records a video in Ada's window, trims it with the keyboard, shares it and measures in Noor's
 * window what arrived. The length is read from the video element there, so it tells of the file
 * that was delivered and not of the trim handle.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('plays only the part of a video that its author has chosen', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const ids = [await ada.register(), await noor.register()];
  await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await ada.open('/spark/new?kind=video');
  const { page } = ada;
  await page.getByRole('button', { name: 'Start recording' }).click();
  await page.getByText('0:06 / 0:30').waitFor(); // a busy machine takes a while to begin
  await page.getByRole('button', { name: 'Stop recording' }).click();
  const end = page.getByRole('slider', { name: 'Trim end' });
  for (let step = 0; step < 12; step++) await end.press('ArrowLeft');
  // The recording may run a little past six seconds, but the end has to stand at this value all
  // the same.
  await expect.poll(() => end.getAttribute('aria-valuenow')).toBe('1000');
  await page.getByLabel('Share with Everyone').click();
  const posted = async () => (await backend.db.query(`select from sparks where kind = 'video'`)).rows.length;
  await expect.poll(posted, { timeout: 60_000 }).toBe(1);

  await noor.open('/signals');
  await noor.page.getByRole('button', { name: 'Ada, new moment' }).click();
  const length = () => noor.page.locator('video').evaluate((video: HTMLVideoElement) => video.duration);
  // The duration is NaN until the video's metadata has loaded, and NaN is not greater than 0.5, so
  // the polling waits for it.
  await expect.poll(length).toBeGreaterThan(0.5);
  expect(await length()).toBeLessThan(2);
  await noor.page.waitForURL('**/signals'); // it was the last one
});
