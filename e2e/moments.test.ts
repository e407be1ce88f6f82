import type { Locator } from 'playwright';
import { expect } from 'vitest';
import { people, room } from '../supabase/tests/kit';
import { it, type Person } from './world';

/** What the phone still keeps of moments to be sent: the queue, and the names of files. */
const waiting = ({ page }: Person) =>
  page.evaluate(async () => {
    const queue = Object.keys(localStorage).filter((key) => key.startsWith('velmora.outbox.'));
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    for (const { name = '' } of await indexedDB.databases()) {
      const db = await answer(indexedDB.open(name));
      for (const store of db.objectStoreNames) {
        const keys = await answer(db.transaction(store).objectStore(store).getAllKeys());
        queue.push(...keys.map(String).filter((key) => /^file:.*\.(jpg|mp4)$/.test(key)));
      }
      db.close();
    }
    return queue;
  });

it('sends what was shared offline to three rooms once, though the app was closed and each first answer was lost', async ({
  backend,
  invite,
}) => {
  const ada = await invite('Ada');
  const { page } = ada;
  const me = await ada.signUp();
  await backend.db.query(`insert into profiles (id, display_name) values ($1, 'Ada')`, [me]);
  for (const friend of await people(backend.db, 'Noor', 'Sam', 'Lea')) {
    await room(backend.db, 'friends', [{ id: me }, friend]);
  }
  await ada.openHome();
  await page.goto('/signals');
  await page.getByRole('button', { name: 'Share a moment', exact: true }).click();
  await page.getByLabel('Write your moment').fill('The lake was warm tonight');
  await page.getByLabel('Lea', { exact: true }).waitFor();
  await ada.offline();
  await page.getByLabel('Share moment', { exact: true }).click();
  await page.getByRole('button', { name: 'Your moment is sending' }).waitFor();
  await page.goto('about:blank');

  const lost = new Set<unknown>();
  await page.context().route('**/rpc/post_spark', async (route) => {
    const { p_constellation: where } = route.request().postDataJSON() as { p_constellation: string };
    if (lost.has(where)) return route.continue();
    lost.add(where);
    await route.fetch();
    await route.abort();
  });
  await ada.online();
  await page.goto('/signals');
  await expect.poll(() => waiting(ada), { timeout: 60_000 }).toEqual([]);
  const { rows } = await backend.db.query(
    `select constellation_id from sparks where body = 'The lake was warm tonight'`,
  );
  expect(rows).toHaveLength(3);
  expect([new Set(rows.map((row) => row.constellation_id)), lost.size]).toEqual([lost, 3]);
  await page.getByRole('button', { name: 'See your moments' }).waitFor();
}, 120_000); // the app starts twice, and each answer is waited for

it('shows everyone a few words as they were written, and their author how many have looked', async ({
  backend,
  invite,
}) => {
  const [ada, noor, sam] = [await invite('Ada'), await invite('Noor'), await invite('Sam')];
  const ids = [await ada.signUp(), await noor.signUp(), await sam.signUp()];
  const names = `insert into profiles (id, display_name) values ($1, 'Ada'), ($2, 'Noor'), ($3, 'Sam')`;
  await backend.db.query(names, ids);
  await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await Promise.all([ada, noor, sam].map((person) => person.openHome()));
  const lookOf = (words: Locator) =>
    words.evaluate((element) => {
      const { fontFamily } = getComputedStyle(element);
      let ground = element;
      while (ground.parentElement && getComputedStyle(ground).backgroundImage === 'none') ground = ground.parentElement;
      return { fontFamily, ground: getComputedStyle(ground).backgroundImage };
    });

  await ada.page.goto('/spark/new');
  const written = ada.page.getByLabel('Write your moment');
  await written.fill('The lake was warm tonight');
  await ada.page.getByLabel('Ocean background').click();
  await ada.page.getByLabel(/^Font:/).click();
  const look = await lookOf(written);
  expect(look.ground).toContain('gradient');
  await ada.page.getByLabel('Share moment', { exact: true }).click();
  await expect
    .poll(async () => (await backend.db.query('select from sparks where text_ground = $1', ['ocean'])).rows)
    .toHaveLength(1);

  await sam.page.reload();
  await sam.page.getByRole('button', { name: 'Ada, now, new' }).waitFor();
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  await noor.page.route('**/rpc/mark_spark_seen', async (route) => {
    await held;
    await route.continue();
  });
  await noor.page.getByRole('tab', { name: /^Circles/ }).click();
  await noor.page.getByRole('button', { name: 'Ada, new moment' }).click();
  expect(await lookOf(noor.page.getByText('The lake was warm tonight'))).toEqual(look);
  await noor.page.getByRole('button', { name: 'Close', exact: true }).last().click();
  await noor.page.getByRole('button', { name: 'Ada, all seen' }).waitFor();
  letGo();

  await expect.poll(async () => (await backend.db.query('select from spark_views')).rows).toHaveLength(1);
  await ada.page.goto('/signals');
  await ada.page.getByRole('button', { name: 'See your moments' }).click();
  await ada.page.getByText('Seen by 1 of 2').waitFor();
}, 120_000);

it('leaves nothing to the next person when somebody signs out in the middle of an upload', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const ids = [await ada.signUp(), await noor.signUp()];
  await backend.db.query(`insert into profiles (id, display_name) values ($1, 'Ada'), ($2, 'Noor')`, ids);
  const circle = await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await ada.openHome();
  const { page } = ada;
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  const uploading = new Promise<void>((resolve) => {
    void page.route('**/storage/v1/object/upload/sign/moments/**', async (route) => {
      if (route.request().method() === 'PUT') {
        resolve();
        await held;
      }
      await route.continue().catch(() => {}); // the app has given it up
    });
  });
  await page.goto('/spark/new?kind=photo');
  await page.getByRole('button', { name: 'Take the photo' }).click();
  await page.getByLabel('Share with Everyone').click();
  await uploading;
  expect((await waiting(ada)).length).toBeGreaterThan(1);
  await page.getByRole('tab', { name: /^You/ }).click();
  await page.getByRole('button', { name: /^Sign out/ }).click();
  await page.waitForURL('**/welcome');
  letGo();

  // The app was not closed in between.
  await noor.client.rpc('sign_in_setup');
  await noor.client.auth.updateUser({ password: 'evening-light' });
  await page.getByRole('button', { name: 'Let’s set you up' }).click();
  await page.getByRole('button', { name: 'Already have an account? Sign in' }).click();
  await page.getByLabel('Email', { exact: true }).fill(noor.email);
  await page.getByLabel('Password', { exact: true }).fill('evening-light');
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await page.waitForURL('**/sky');
  await page.waitForTimeout(8_000); // two rounds of whoever would still follow the upload
  expect(await waiting(ada)).toEqual([]);
  const { rows } = await backend.db.query('select from sparks where constellation_id = $1', [circle.id]);
  expect(rows).toEqual([]);
}, 120_000); // two people, one after the other

it('shows a cropped photo with its caption where the author has put it', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const ids = [await ada.signUp(), await noor.signUp()];
  await backend.db.query(`insert into profiles (id, display_name) values ($1, 'Ada'), ($2, 'Noor')`, ids);
  await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await ada.openHome();
  const { page } = ada;
  await page.goto('/spark/new?kind=photo');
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
  await page.mouse.move(140, 300, { steps: 5 });
  await page.mouse.up();
  const middleOf = async (box: Locator) => {
    const { x, y, width, height } = (await box.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    return { x: x + width / 2, y: y + height / 2 };
  };
  const place = await middleOf(caption);
  await page.getByLabel('Share with Everyone').click();
  const posted = async () => (await backend.db.query(`select from sparks where kind = 'photo'`)).rows.length;
  await expect.poll(posted, { timeout: 60_000 }).toBe(1);

  await noor.openHome();
  await noor.page.goto('/signals');
  await noor.page.getByRole('button', { name: 'Ada, new moment' }).click();
  const words = noor.page.getByText('Look at this');
  await words.waitFor();
  const distance = async () => {
    const there = await middleOf(words);
    return Math.hypot(there.x - place.x, there.y - place.y);
  };
  await expect.poll(distance).toBeLessThan(2);
  const photo = noor.page.getByRole('img', { name: 'Photo from Ada' }).locator('img');
  const sides = await photo.evaluate((img: HTMLImageElement) => [img.naturalWidth, img.naturalHeight]);
  expect(sides[0]).toBe(sides[1]);
}, 120_000);

it('plays only the part of a video that its author has chosen', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const ids = [await ada.signUp(), await noor.signUp()];
  await backend.db.query(`insert into profiles (id, display_name) values ($1, 'Ada'), ($2, 'Noor')`, ids);
  await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await ada.openHome();
  const { page } = ada;
  await page.goto('/spark/new?kind=video');
  await page.getByRole('button', { name: 'Start recording' }).click();
  await page.getByText('0:06 / 0:30').waitFor(); // a busy machine takes a while to begin
  await page.getByRole('button', { name: 'Stop recording' }).click();
  const end = page.getByRole('slider', { name: 'Trim end' });
  for (let step = 0; step < 12; step++) await end.press('ArrowLeft');
  await expect.poll(() => end.getAttribute('aria-valuenow')).toBe('1000');
  await page.getByLabel('Share with Everyone').click();
  const posted = async () => (await backend.db.query(`select from sparks where kind = 'video'`)).rows.length;
  await expect.poll(posted, { timeout: 60_000 }).toBe(1);

  await noor.openHome();
  await noor.page.goto('/signals');
  await noor.page.getByRole('button', { name: 'Ada, new moment' }).click();
  const length = () => noor.page.locator('video').evaluate((video: HTMLVideoElement) => video.duration);
  await expect.poll(length).toBeGreaterThan(0.5);
  expect(await length()).toBeLessThan(2);
  await noor.page.waitForURL('**/signals'); // it was the last one
}, 120_000);
