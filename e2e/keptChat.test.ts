/*
 * Checks that a chat survives on the phone without its backend: what was read, what was sent and
 * what was half typed. Each test sets up two people in a room, lets something be stored, aborts
 * the backend requests and loads the thread again, so what shows then has to come from the
 * browser.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { field, meet, press, said, write } from './chatPage';
import { isStored } from './kept';
import { it } from './world';

/**
 * Matches the backend's HTTP calls but not a path such as /thread/ with an id, so a page that is
 * cut off can still be loaded anew.
 */
const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;

it('shows an answer at once, keeps what was written offline, and tells who was removed', async ({
  backend,
  invite,
}) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id, ids, member } = await meet(backend, 'friends', [...people]);
  await Promise.all([ada, noor].map((page) => page.goto(`/thread/${id}`)));
  const ask = { p_constellation: id, p_to_member: member[1] ?? '', p_kind: 'free_to_talk', p_body: 'Free to talk?' };
  expect((await people[0].client.rpc('send_flare', ask)).error).toBeNull();
  await ada.getByText('Waiting for Noor to answer').waitFor();
  await press(noor, 'In 10 minutes');
  await ada.getByText('Noor answered: In 10 minutes').first().waitFor();
  // Both texts must be stored for good first, because the next load throws away all that the page
  // holds only in memory.
  for (const words of ['Evening', 'Free to talk?']) await expect.poll(() => isStored(ada, words)).toBe(true);

  await ada.context().route(BACKEND, (route) => route.abort());
  await ada.goto(`/thread/${id}`);
  await ada.getByText('Noor answered: In 10 minutes').first().waitFor();
  await ada.getByText(/^You're offline/).waitFor();
  await write(ada, 'From the train');
  await said(ada, /^You: From the train, .* · sending$/).waitFor();
  await ada.context().unroute(BACKEND);
  // Lifting the route tells the page nothing, so this leaves it up to 50 seconds to send again by
  // itself.
  await said(noor, /From the train/).waitFor({ timeout: 50_000 });

  // Typed but not sent: the field goes away with the membership, and the same words must be in it
  // once she is let in again.
  await field(ada).pressSequentially('Shall we');
  await backend.db.query('delete from memberships where id = $1', [member[0]]);
  await ada.getByText("You're no longer in that circle.").waitFor({ timeout: 10_000 });
  await ada.getByRole('heading', { name: 'Evening' }).waitFor(); // the chat stays whose it was
  expect(await field(ada).count()).toBe(0);
  expect(await ada.getByRole('button', { name: /call$/ }).count()).toBe(0);
  await backend.db.query('select private.enter_room($1, $2, true, true, true, true, false)', [id, ids[0]]);
  await expect.poll(() => field(ada).inputValue()).toBe('Shall we');
});

it('keeps on the phone what was sent while no chat was open', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id } = await meet(backend, 'direct', [...people]);
  const [{ page }, noor] = people;
  const cut = () => page.route(BACKEND, (route) => route.abort());
  await page.goto(`/thread/${id}`);
  await write(page, 'Written before');
  await said(page, /Written before.*(sent|delivered)/).waitFor();
  await cut();
  await write(page, 'Written offline');
  await press(page, /^Back/);
  await page.unroute(BACKEND);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  // Counts what Noor can read: one message from before the cut and one from during it make 2. A
  // failed request gives undefined, and the poll goes on.
  const arrived = async () => (await noor.client.from('messages').select('id').eq('constellation_id', id)).data?.length;
  await expect.poll(arrived).toBe(2);
  await expect.poll(() => isStored(page, 'Written offline')).toBe(true);
  await cut();
  await page.goto(`/thread/${id}`);
  await said(page, /Written offline/).waitFor();
  people[0].faults.length = 0;
});
