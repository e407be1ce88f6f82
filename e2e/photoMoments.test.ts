/*
 * Follows a photo from one person's editor to another's screen, through the real pages and
 * database. Ada crops it, drags its caption and shares it; Noor opens the moment, where the
 * caption has to be at the same place and the picture square. Places are compared in page pixels,
 * so both pages need to have the same size.
 */
import type { Locator } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('shows a cropped photo with its caption where the author has put it', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const ids = [await ada.register(), await noor.register()];
  await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await ada.open('/spark/new?kind=photo');
  const { page } = ada;
  await page.getByRole('button', { name: 'Take the photo' }).click();
  await page.getByRole('button', { name: 'Crop', exact: true }).click();
  await page.getByRole('button', { name: 'Square' }).click();
  await page.getByRole('button', { name: 'Use this crop' }).click();
  await page.getByRole('button', { name: 'Add a caption' }).click();
  await page.getByLabel('Caption', { exact: true }).fill('Look at this');
  await page.getByLabel('Caption', { exact: true }).press('Enter');
  const caption = page.getByRole('button', { name: 'Caption: Look at this' });
  await caption.hover();
  await page.mouse.down();
  // Several small moves, so that the page sees a drag and not one jump.
  await page.mouse.move(140, 300, { steps: 5 });
  await page.mouse.up();
  const middleOf = async (box: Locator) => {
    const { x, y, width, height } = (await box.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    return { x: x + width / 2, y: y + height / 2 };
  };
  // Measured after the drop, since the page decides where the caption comes to rest. Middles are
  // compared because the button and the plain text may differ in size.
  const place = await middleOf(caption);
  await page.getByLabel('Share with Everyone').click();
  // Selects no columns, as the number of rows is enough.
  const posted = async () => (await backend.db.query(`select from sparks where kind = 'photo'`)).rows.length;
  await expect.poll(posted, { timeout: 60_000 }).toBe(1);

  await noor.open('/signals');
  await noor.page.getByRole('button', { name: 'Ada, new moment' }).click();
  const words = noor.page.getByText('Look at this');
  await words.waitFor();
  const distance = async () => {
    const there = await middleOf(words);
    return Math.hypot(there.x - place.x, there.y - place.y);
  };
  // Measured again on each poll, which leaves the moment time to settle. Under two pixels allows
  // for rounding.
  await expect.poll(distance).toBeLessThan(2);
  const photo = noor.page.getByRole('img', { name: 'Photo from Ada' }).locator('img');
  // The natural size is that of the picture itself, so a square frame around an uncropped photo
  // would not pass.
  const sides = await photo.evaluate((img: HTMLImageElement) => [img.naturalWidth, img.naturalHeight]);
  expect(sides[0]).toBe(sides[1]);
});
