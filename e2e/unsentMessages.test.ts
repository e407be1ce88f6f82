/*
 * Two tests of messages that meet a broken connection, driven through the page's `messenger`
 * object instead of buttons. Ada's requests are cut off or lose their answers, and Noor's page,
 * with its connection intact, shows what really arrived. The first test asks that retries neither
 * double nor reorder messages, the second that a dropped message disappears even though it had
 * already been stored.
 */
import { expect } from 'vitest';
import { bodies, meet, openChat } from './messengerPage';
import { it, pollAhead } from './world';

/**
 * Covers the backend's services but not the app's own pages, so `/messenger` can still be loaded
 * while these requests are aborted.
 */
const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;
const MESSAGES = /\/rest\/v1\/messages/;
const TEXTS = Array.from({ length: 10 }, (_, n) => `Text ${n + 1}`);

// The second entry names the method of `messenger` that is called after the page was loaded again.
it.for([
  ['the chat open', 'openChat'],
  ['no chat open', 'sync'],
] as const)(
  'sends what was written offline once and in order, after the page was closed, with %s',
  async ([, how], { backend, invite }) => {
    const [ada, noor] = [await invite('Ada'), await invite('Noor')];
    const [{ userId, place }, other] = await meet(backend, [ada, noor]);
    await openChat(noor.page, other.place);
    const { page } = ada;
    await openChat(page, place);

    await page.context().route(BACKEND, (route) => route.abort());
    await page.evaluate((texts) => texts.forEach((text) => messenger.chat?.send(text)), TEXTS);
    const waiting = () => page.evaluate(() => messenger.chat?.outbox.map(({ body }) => body));
    // The page is left right after this, so all ten texts must be waiting in the outbox first.
    await expect.poll(waiting).toEqual(TEXTS);
    await page.clock.install();
    await page.goto('/messenger');
    await page.evaluate((id) => messenger.resume(id), userId);
    await page.evaluate(([where, step]) => messenger[step](where), [place, how] as const);

    // Online again, but the first answers to every message get lost on their way.
    const seen = new Map<string, number>();
    // The route added last is asked first, so requests for messages get through from here on, even
    // before the general block is lifted below.
    await page.context().route(MESSAGES, async (route) => {
      const { id } = (route.request().postDataJSON() ?? {}) as { id?: string };
      const count = (seen.get(id ?? '') ?? 0) + 1;
      if (id) seen.set(id, count);
      const response = await route.fetch();
      // The message is stored by now, whatever the page gets to hear. If ten ids come one by one,
      // the first tries of the 1st, 5th and 9th lose their answer, and sending those again must
      // not store them twice.
      await (id && count === 1 && seen.size % 4 === 1 ? route.abort() : route.fulfill({ response }));
    });
    await page.context().unroute(BACKEND);
    await pollAhead(page, () => bodies(noor.page)).toEqual(TEXTS);
    if (how === 'openChat') {
      await expect.poll(() => bodies(page)).toEqual(TEXTS);
      await expect.poll(waiting).toEqual([]);
    }
    const stored = 'select body from public.messages where constellation_id = $1 order by created_at';
    expect((await backend.db.query(stored, [place.id])).rows).toEqual(TEXTS.map((body) => ({ body })));
    await page.context().unrouteAll({ behavior: 'ignoreErrors' });
  },
);

it('takes a message back from everybody that was dropped offline, after its answer was lost', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [{ place }, other] = await meet(backend, [ada, noor]);
  const { page } = ada;
  await page.clock.install();
  await openChat(noor.page, other.place);
  await openChat(page, place);
  await page.context().route(MESSAGES, async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    await page.context().setOffline(true);
    // Fetched by Playwright outside the page, so being offline doesn't stop it.
    await route.fetch(); // it arrives, but the answer does not
    return route.abort();
  });
  await page.evaluate(() => messenger.chat?.send('Oops'));
  await expect.poll(() => bodies(noor.page)).toEqual(['Oops']);
  const waiting = () => page.evaluate(() => messenger.chat?.outbox.map(({ body }) => body));
  expect(await waiting()).toEqual(['Oops']);
  await page.evaluate(() => messenger.chat?.discard(messenger.chat.outbox[0]?.localId ?? ''));
  await expect.poll(waiting).toEqual([]);
  await page.waitForTimeout(1_500);
  await page.context().setOffline(false);
  // A message that was taken back keeps its place in Noor's list, with `null` for its body.
  await pollAhead(page, () => bodies(noor.page)).toEqual([null]);
  await page.context().unrouteAll({ behavior: 'ignoreErrors' });
});
