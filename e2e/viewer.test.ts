/*
 * Tests the full screen photo viewer by touch and by keys, and the search within a chat. For the
 * viewer Ada stores three photos through her client, and Noor opens them from the room's media
 * page, zooms, turns from one to the next, saves one and drags the viewer away. Positions are in
 * pixels of the 390 by 844 window that `invite` gives each person.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

type Spot = [x: number, y: number];

/** A finger on the page, as a phone tells of it. */
async function fingerOn(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: Spot[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(([x, y]) => ({ x, y })) });
  return {
    async drag([x, y]: Spot, [toX, toY]: Spot) {
      await touch('touchStart', [x, y]);
      // Ten moves. Adding up 0.1 ends a hair below 1, so the last one lands practically on the
      // target.
      for (let part = 0.1; part <= 1; part += 0.1) {
        await touch('touchMove', [x + (toX - x) * part, y + (toY - y) * part]);
        // About one frame between moves, so that the page sees a drag and not a jump.
        await page.waitForTimeout(16);
      }
      await touch('touchEnd');
    },
    async tapTwice(at: Spot) {
      // At once: a busy machine would leave too much time between them.
      await Promise.all([touch('touchStart', at), touch('touchEnd'), touch('touchStart', at), touch('touchEnd')]);
    },
  };
}

it('shows a chat’s photos full screen, to zoom, save and drag away, until their sender deletes them', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = [await ada.register(), await noor.register()];
  const { id, member } = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  const picture = await readFile('assets/images/welcome/curls.webp');
  const sent: string[] = [];
  // Sent one after another, so that `sent` has the order in which the viewer counts: `sent[1]` is
  // "2 of 3".
  for (const name of ['first', 'second', 'third']) {
    const path = `${id}/${from}/${name}.webp`;
    const stored = await ada.client.storage.from('media').upload(path, picture, { contentType: 'image/webp' });
    expect(stored.error).toBeNull();
    const message = { constellation_id: id, sender_member_id: member[from], kind: 'photo', media_path: path };
    const { data } = await ada.client.from('messages').insert(message).select('id').single();
    sent.push(data?.id);
  }

  const { page } = noor;
  await noor.open(`/chat-media/${id}`);
  // The media page has the newest photo first, so its last button opens the oldest, "1 of 3".
  await page.getByRole('button', { name: 'Photo' }).last().click();
  await page.getByText('1 of 3').waitFor();
  const finger = await fingerOn(page);
  const photo = page.getByRole('img', { name: 'Photo from Ada' }).first();
  // The picture's left edge tells both zoom and shift. It is 0 when the photo fills the width, but
  // also when there is no box.
  const left = async () => Math.round((await photo.locator('img').last().boundingBox())?.x ?? 0);

  await finger.tapTwice([195, 422]);
  // 390 × 2.5 = 975, which is 585 more than the window. Half of that hangs over on the left, and
  // -292.5 rounds to -292.
  await expect.poll(left).toBe(-292); // 2.5 times as wide, about the middle
  await finger.drag([200, 400], [300, 410]);
  // Dragging 100 to the right brings the edge from -292 to about -192. The bound leaves room for a
  // drag that takes a few pixels to be recognised.
  await expect.poll(left).toBeGreaterThan(-220);
  await finger.tapTwice([195, 422]);
  await expect.poll(left).toBe(0);
  await photo.press('+'); // and so by keys
  await expect.poll(left).toBe(-292);
  await photo.press('ArrowLeft');
  await expect.poll(left).toBeGreaterThan(-220);
  await photo.press('-');
  await expect.poll(left).toBe(0);
  // The arrows move a zoomed photo, but turn to the next one at normal size, so the zoom had to be
  // undone first.
  await photo.press('ArrowRight');
  await page.getByText('2 of 3').waitFor();

  const saved = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Save' }).click();
  expect((await saved).suggestedFilename()).toBe(`photo-${sent[1]?.slice(0, 8)}.webp`);
  await page.getByText('Photo saved to your phone').waitFor();

  await finger.drag([330, 400], [60, 405]);
  await page.getByText('3 of 3').waitFor();
  // Makes sure that the notice further down comes from the deletion and wasn't there before.
  expect(await page.getByText('This photo can no longer be shown.').count()).toBe(0);
  expect((await ada.client.rpc('delete_message_for_everyone', { p_message: sent[2] })).error).toBeNull();
  await page.getByText('This photo can no longer be shown.').waitFor();
  await finger.drag([60, 400], [330, 405]);
  await page.getByText('2 of 3').waitFor();
  expect(await page.getByLabel('Loading the photo').count()).toBe(0);

  // Mostly downwards, 200 pixels against 2 sideways, which closes the viewer instead of turning
  // the page.
  await finger.drag([200, 300], [202, 500]);
  await page.waitForURL(`**/chat-media/${id}`);
});

it('finds a word without its accents', async ({ backend, invite }) => {
  const ada = await invite('Ada');
  const me = await ada.register();
  const { id, member } = await room(backend.db, 'friends', [{ id: me }]);
  const message = { constellation_id: id, sender_member_id: member[me], kind: 'text', body: 'Café at 5?' };
  expect((await ada.client.from('messages').insert(message)).error).toBeNull();
  await ada.open(`/chat-search/${id}`);
  await ada.page.getByLabel('Search messages in this chat').fill('cafe');
  await ada.page.getByRole('button', { name: /Café at 5/ }).click();
  await ada.page.waitForURL(`**/thread/${id}?at=*`);
});
