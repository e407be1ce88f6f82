/*
 * Follows one moment from its author to two others, of whom only one opens it. What the writer
 * chose must look the same to the reader, the reader's list must mark it as seen before the
 * backend has heard, and the author must be told of the view that was stored.
 */
import type { Locator } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('shows everyone a few words as they were written, and their author how many have looked', async ({
  backend,
  invite,
}) => {
  const [ada, noor, sam] = [await invite('Ada'), await invite('Noor'), await invite('Sam')];
  const ids = [await ada.register(), await noor.register(), await sam.register()];
  await room(backend.db, 'friends', ids.map((id) => ({ id })) as [{ id: string }, { id: string }]);
  await Promise.all([ada.open('/spark/new'), noor.open('/sky'), sam.open('/sky')]);
  // Climbs from the words to the nearest element around them that has a background image, since
  // the gradient may not sit on the words themselves; at the root it stops and takes what is
  // there.
  const lookOf = (words: Locator) =>
    words.evaluate((element) => {
      const { fontFamily } = getComputedStyle(element);
      let ground = element;
      while (ground.parentElement && getComputedStyle(ground).backgroundImage === 'none') ground = ground.parentElement;
      return { fontFamily, ground: getComputedStyle(ground).backgroundImage };
    });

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
  // The request that marks the moment as seen hangs until letGo is called, so "all seen" below
  // can't have waited for its answer.
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  await noor.page.route('**/rpc/mark_spark_seen', async (route) => {
    await held;
    await route.continue();
  });
  await noor.page.getByRole('tab', { name: /^Circles/ }).click();
  await noor.page.getByRole('button', { name: 'Ada, new moment' }).click();
  await noor.page.getByText('Reply in chat').waitFor();
  const shown = noor.page.getByText('The lake was warm tonight').last(); // the card that opened it is behind
  expect(await lookOf(shown)).toEqual(look);
  await noor.page.getByRole('button', { name: 'Close', exact: true }).last().click();
  await noor.page.getByRole('button', { name: 'Ada, all seen' }).waitFor();
  letGo();

  // The view must be in the table before Ada looks. Sam never opened the moment, hence 1 of 2.
  await expect.poll(async () => (await backend.db.query('select from spark_views')).rows).toHaveLength(1);
  await ada.page.goto('/signals');
  await ada.page.getByRole('button', { name: 'See your moments' }).click();
  await ada.page.getByText('Seen by 1 of 2').waitFor();
});
