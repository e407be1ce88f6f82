/*
 * Drives the `/you` page in a real browser against a running backend. The first test is one long
 * session in which Ada's choices build on each other; each is checked where it should take effect:
 * on her page, on Noor's page, through another member's client or in the database. Noor and Sam
 * share one room each with Ada, so a choice about one room can be seen to leave the other alone.
 * The second test walks the same page by keyboard.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const theSwitch = (page: Page, name: string) => page.getByRole('switch', { name, exact: true });

it('lets others know of somebody what that one chose on their own tab, and no more', async ({ backend, invite }) => {
  const [ada, noor, sam] = [await invite('Ada'), await invite('Noor'), await invite('Sam')];
  const [me, friend, sister] = [await ada.register(), await noor.register(), await sam.register()];
  await room(backend.db, 'friends', [{ id: me }, { id: friend }]);
  const family = await room(backend.db, 'family', [{ id: me }, { id: sister }]);
  await backend.db.query(`update constellations set name = 'Family' where id = $1`, [family.id]);
  await Promise.all([ada.open('/you'), noor.open('/sky')]);
  const { page } = ada;

  await button(page, 'Feeling calm until midnight').click();
  await page.getByText(/^calm, until 23:59/).waitFor();
  // The news has to reach a second browser that nobody touches, hence the long timeout.
  await button(noor.page, /^Ada, calm/).waitFor({ timeout: 20_000 });

  await button(page, 'Pause sharing').click();
  await button(page, /^Pause until/).click();
  await button(page, /^Start sharing again. Paused until/).waitFor();
  // A pause holds back feelings too, so their buttons stay disabled until sharing starts again.
  expect(await button(page, 'Feeling calm until midnight').isDisabled()).toBe(true);
  await button(page, /^Start sharing again/).click();
  await button(page, /^Pause sharing/).waitFor();

  await page.getByRole('radio', { name: 'Dark' }).click();
  await page.getByRole('radio', { name: 'Ocean' }).click();
  await theSwitch(page, 'Read receipts').click();
  await button(page, 'Ada. Your profile').click();

  // The wait starts before the click because the event fires during it; a wait begun afterwards
  // could miss the chooser, and awaiting it here would never get to the click.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Change picture').click();
  await (await chooser).setFiles('assets/images/welcome/curls.webp');
  await button(page, 'Use photo').click();
  await button(page, 'Delete your profile picture').waitFor();
  const path = async () => {
    const { rows } = await backend.db.query<{ it: string }>('select photo_path as it from profiles where id = $1', [
      me,
    ]);
    return rows[0]?.it ?? '';
  };
  // Read after the delete button has shown up, the page's sign that there is a picture now;
  // earlier the path could still be empty.
  const picture = await path();
  /** Who is given an address for it. */
  const seenBy = () =>
    Promise.all(
      [noor, sam].map(async ({ client }) => !(await client.storage.from('avatars').createSignedUrl(picture, 60)).error),
    );
  // The order is Noor, then Sam. Once the switch is off the result is `[false, true]`: Noor loses
  // the photo, Sam in the other room keeps it.
  expect(await seenBy()).toEqual([true, true]);
  await theSwitch(page, 'Show your photo in Evening').click();
  // Polled, since a click returns before its change has to be stored.
  await expect.poll(seenBy).toEqual([false, true]);

  const birthday = async () => (await noor.client.rpc('birthday_of', { p_user: me })).data;
  await button(page, 'Birthday: Add your birthday').click();
  await button(page, 'June').click();
  await theSwitch(page, 'Add the year').click();
  await button(page, /^Done, 1 June \d{4}/).click();
  await page.getByText('Saved.').waitFor();
  // Noor gets the day without the year, although Ada has just added one.
  expect(await birthday()).toEqual([{ month: 6, day: 1, year: null }]);
  await button(page, /^Birthday: 1 June/).click();
  await button(page, 'Delete the birthday').click();
  await page.getByText('Deleted.').waitFor();
  expect(await birthday()).toEqual([]);

  await button(page, 'Notifications').click();
  await theSwitch(page, 'Check-ins').click();
  await theSwitch(page, 'Show message text').click();
  const stored = 'select flares, previews, calls from notification_prefs where user_id = $1';
  // `calls` wasn't touched and must still be true, so a switch doesn't reset its neighbours.
  await expect
    .poll(async () => (await backend.db.query(stored, [me])).rows)
    .toEqual([{ flares: false, previews: false, calls: true }]);

  // Loading the page afresh drops what it held in memory, so the choices seen now were kept
  // somewhere.
  await page.goto('/you');
  for (const name of ['Dark', 'Ocean']) await page.getByRole('radio', { name, checked: true }).waitFor();
  await page.getByRole('switch', { name: 'Read receipts', checked: false }).waitFor();
});

it('leads keys to nothing that the tab bar covers', async ({ invite }) => {
  const ada = await invite('Ada');
  await ada.register();
  await ada.open('/you');
  const { page } = ada;
  await theSwitch(page, 'Read receipts').waitFor();
  const covered = new Set<string | null>();
  const isLast = () => page.evaluate(() => document.activeElement?.ariaLabel?.startsWith('Sign out') ?? false);
  // Asked before each key press, so "Sign out" is itself measured in the last round before the
  // loop ends.
  while (!(await isLast())) {
    await page.keyboard.press('Tab');
    const name = await page.evaluate(() => {
      const focused = document.activeElement ?? document.body;
      const { left, right, bottom } = focused.getBoundingClientRect();
      // Probes the middle of the focused element, 3 pixels above its lower edge: with left 20,
      // right 220 and bottom 600 that is (120, 597). If the topmost element there is neither the
      // focused one nor inside it, something covers it or the point is off screen, and its label
      // is noted.
      return focused.contains(document.elementFromPoint((left + right) / 2, bottom - 3)) ? null : focused.ariaLabel;
    });
    if (name !== null) covered.add(name);
  }
  expect([...covered]).toEqual([]);
});
