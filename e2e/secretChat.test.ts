/*
 * Takes two people through a secret chat in two browsers: first messages, the comparison of safety
 * codes, and a message that disappears. The order matters, since Ada can't write before Noor has
 * opened the chat. At the end the backend is asked for its rows of secret messages and must have
 * none left.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('lets two people write what the backend can not read, and compare their codes', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor', { colorScheme: 'light' })];
  const [adaId, noorId] = [await ada.register(), await noor.register()];
  await room(backend.db, 'couple', [{ id: adaId }, { id: noorId }]);

  await ada.open('/couples/secret');
  await ada.page.getByText("Noor hasn't opened secret chat yet. You can write here once they have.").waitFor();
  await noor.open('/couples/secret');
  await Promise.all([ada, noor].map(({ page }) => page.getByText('No secret messages yet.').waitFor()));
  const write = async ({ page }: typeof ada, text: string) => {
    await page.getByRole('textbox', { name: 'Write a secret message' }).fill(text);
    await page.getByRole('button', { name: 'Send' }).click();
  };
  await write(ada, 'The key is under the fern');
  await noor.page.getByLabel('They: The key is under the fern').waitFor();
  // Both waits are under way before Noor's message goes out, so a status that shows only briefly
  // is not missed.
  await Promise.all([
    ada.page.getByRole('status').filter({ hasText: 'Noor: I will be there at eight' }).waitFor({ state: 'attached' }),
    ada.page.getByLabel('They: I will be there at eight').waitFor(),
    write(noor, 'I will be there at eight'),
  ]);
  expect(await ada.page.title()).toBe('Velmora'); // browsers keep titles

  const codes = await Promise.all(
    [ada, noor].map(async ({ page }) => {
      await page.getByRole('button', { name: 'Safety code' }).click();
      const code = await page.getByLabel(/^Safety code: \d/).getAttribute('aria-label');
      await page.getByRole('button', { name: 'The codes match' }).click();
      await page.getByRole('button', { name: 'Mark as not checked' }).waitFor();
      return code;
    }),
  );
  // Twelve groups of five digits, each after a space, make sixty digits in all.
  expect(codes[0]).toMatch(/^Safety code:( \d{5}){12}$/);
  expect(codes[1]).toBe(codes[0]);
  await ada.page.goBack();
  await ada.page.getByRole('button', { name: 'Safety code: checked' }).waitFor();

  await ada.page.getByRole('button', { name: 'Disappearing messages, Off. Change it' }).click();
  await ada.page.getByRole('radio', { name: '5 seconds' }).click();
  await ada.page.getByText('You set disappearing messages to 5 seconds.').waitFor();
  await write(ada, 'Gone in a moment');
  // Noor is still on the screen of the code, so the message isn't before her eyes until she goes
  // back.
  await noor.page.goBack();
  await noor.page.getByLabel('They: Gone in a moment').waitFor(); // its time begins when it is seen
  for (const { page } of [ada, noor]) {
    await page.getByLabel(/: Gone in a moment/).waitFor({ state: 'detached' });
    await page.getByLabel(/: The key is under the fern/).waitFor();
  }
  // A select without columns still gives one empty object for each row, so an empty array means
  // that no row is there.
  await expect.poll(async () => (await backend.db.query('select from secret_messages')).rows).toEqual([]);
});
