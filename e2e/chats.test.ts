import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import type { Messenger } from './messenger';
import { ownPage } from './ownPage';
import { it, type Person } from './world';

declare global {
  var messenger: Messenger;
}

const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;
const MESSAGES = /\/rest\/v1\/messages/;

let built: Promise<string> | null = null;

/** Signs somebody in on a page with the messenger. */
async function openMessenger(backend: Backend, { client, page }: Person, userId: string) {
  const body = await (built ??= ownPage('e2e/messenger.tsx', backend));
  await page.route('/messenger', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body }));
  await page.goto('/messenger');
  const { data } = await client.auth.getSession();
  await page.evaluate((session) => messenger.start(session), data.session);
  await page.evaluate((id) => messenger.resume(id), userId);
}

/** Two people in a room, each signed in on a page with the messenger. */
async function meet(backend: Backend, people: [Person, Person]) {
  const ids = await Promise.all([people[0].register(), people[1].register()]);
  const { id, member } = await room(backend.db, 'friends', [{ id: ids[0] }, { id: ids[1] }]);
  const places = ids.map((userId) => ({ userId, place: { id, memberId: member[userId] ?? '' } }));
  await Promise.all(people.map((person, at) => openMessenger(backend, person, ids[at] ?? '')));
  return places as [(typeof places)[0], (typeof places)[0]];
}

async function openChat(page: Page, where: { id: string; memberId: string }) {
  await page.evaluate((place) => messenger.openChat(place), where);
  await expect.poll(() => page.evaluate(() => messenger.chat?.served)).toBe(true);
}

const bodies = (page: Page) => page.evaluate(() => messenger.chat?.messages.map(({ body }) => body));
const TEXTS = Array.from({ length: 10 }, (_, n) => `Text ${n + 1}`);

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
    await expect.poll(waiting).toEqual(TEXTS);
    await page.goto('/messenger');
    await page.evaluate((id) => messenger.resume(id), userId);
    await page.evaluate(([where, step]) => messenger[step](where), [place, how] as const);

    // Online again, but the first answers to every message get lost on their way.
    const seen = new Map<string, number>();
    await page.context().route(MESSAGES, async (route) => {
      const { id } = (route.request().postDataJSON() ?? {}) as { id?: string };
      const count = (seen.get(id ?? '') ?? 0) + 1;
      if (id) seen.set(id, count);
      const response = await route.fetch();
      await (id && count === 1 && seen.size % 4 === 1 ? route.abort() : route.fulfill({ response }));
    });
    await page.context().unroute(BACKEND);
    await expect.poll(() => bodies(noor.page), { timeout: 50_000 }).toEqual(TEXTS);
    if (how === 'openChat') {
      await expect.poll(() => bodies(page)).toEqual(TEXTS);
      await expect.poll(waiting).toEqual([]);
    }
    const stored = 'select body from public.messages where constellation_id = $1 order by created_at';
    expect((await backend.db.query(stored, [place.id])).rows).toEqual(TEXTS.map((body) => ({ body })));
    await page.context().unrouteAll({ behavior: 'ignoreErrors' });
  },
);

it('brings every kind of message to the other one, also a video whose page closes half-way', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = await meet(backend, [ada, noor]);
  await openChat(ada.page, from.place);
  await openChat(noor.page, to.place);

  await ada.page.evaluate(() => messenger.chat?.send('Hello'));
  await expect.poll(() => bodies(noor.page)).toEqual(['Hello']);
  await noor.page.evaluate(() => messenger.chat?.send('Hi', messenger.chat.messages[0]?.id));
  await expect.poll(() => bodies(ada.page)).toEqual(['Hello', 'Hi']);
  const [hello, hi] = await ada.page.evaluate(() => messenger.chat?.messages ?? []);
  expect(hi).toMatchObject({ replyTo: hello?.id, senderUserId: to.userId });

  await ada.page.evaluate(async () => {
    const [photo, file] = [await messenger.pick('photo.jpg'), await messenger.pick('plan.pdf')];
    await messenger.chat?.sendAttachments([
      { kind: 'photo', uri: photo },
      { kind: 'file', uri: file, name: 'Plan.pdf', size: 0, mime: 'application/pdf' },
    ]);
    await messenger.chat?.sendVoice(await messenger.pick('voice.m4a'), 2.4, [1, 2]);
  });
  const kinds = (page: Page) => page.evaluate(() => messenger.chat?.messages.map(({ kind }) => kind).sort());
  await expect.poll(() => kinds(noor.page)).toEqual(['file', 'photo', 'text', 'text', 'voice']);
  const received = await noor.page.evaluate(() => messenger.chat?.messages ?? []);
  expect(received.find(({ kind }) => kind === 'file')?.file).toMatchObject({ name: 'Plan.pdf', size: 50_000 });
  expect(received.find(({ kind }) => kind === 'voice')).toMatchObject({ body: '2', peaks: [1, 2] });
  const delivered = () => ada.page.evaluate(() => messenger.chat?.receipts.map((one) => one.delivered?.id));
  await expect.poll(delivered, { timeout: 20_000 }).toContain(received.at(-1)?.id);

  await ada.page.evaluate((id) => messenger.chat?.eraseForEveryone(id), hello?.id ?? '');
  const first = () => noor.page.evaluate(() => messenger.chat?.messages[0]);
  await expect.poll(first).toMatchObject({ body: null, deletedAt: expect.any(String) });

  await ada.page.evaluate(async () => {
    await messenger.chat?.sendAttachments([{ kind: 'video', uri: await messenger.film() }]);
  });
  const parts = () => ada.page.evaluate(() => messenger.chat?.outbox[0]?.parts?.length);
  await expect.poll(parts, { timeout: 30_000, interval: 5 }).toBe(2);
  await ada.page.goto('/messenger');
  await ada.page.evaluate((userId) => messenger.resume(userId), from.userId);
  await ada.page.evaluate((place) => messenger.sync(place), from.place);
  await expect.poll(() => kinds(noor.page), { timeout: 30_000 }).toContain('video');
});

it('shows both the same, to each their own stars and clearing, and to a stranger nothing', async ({
  backend,
  invite,
}) => {
  const [ada, noor, sam] = [await invite('Ada'), await invite('Noor'), await invite('Sam')];
  const [{ userId: adaId, place }, { userId: noorId, place: noorsPlace }] = await meet(backend, [ada, noor]);
  await openMessenger(backend, sam, await sam.signUp());
  await openChat(ada.page, place);
  await openChat(noor.page, noorsPlace);
  await sam.page.evaluate((where) => messenger.openChat(where), place);

  const ofAll = <T>(read: () => T) => Promise.all([ada, noor, sam].map(({ page }) => page.evaluate(read)));
  const shown = () => ofAll(() => messenger.chat?.messages.map(({ body }) => body));
  const typing = async (text: string) => {
    await ada.page.evaluate((typed) => messenger.typing?.typed(typed), text);
    return ofAll(() => messenger.typing?.typing);
  };
  const unread = () => ofAll(() => [...messenger.unread.counts.get().values()].map((row) => row.unread));
  const read = () =>
    ofAll(() => messenger.chat?.receipts.flatMap((one) => (one.read ? [one.userId, one.read.id] : [])));
  const stars = () => ofAll(() => [...(messenger.stars?.ids ?? [])]);

  await expect.poll(unread).toEqual([[0], [0], []]);
  await expect.poll(() => typing('Din')).toEqual([[], [adaId], []]);
  await expect.poll(() => typing('')).toEqual([[], [], []]);

  await ada.page.evaluate(() => messenger.chat?.send('Dinner?'));
  await expect.poll(shown).toEqual([['Dinner?'], ['Dinner?'], []]);
  await expect.poll(unread).toEqual([[0], [1], []]);
  expect(await read()).toEqual([[], [], []]);
  const dinner = (await noor.page.evaluate(() => messenger.chat?.messages[0]?.id)) ?? '';
  await noor.page.evaluate(([room, id]) => messenger.unread.markRead(room, id), [place.id, dinner] as const);
  await expect.poll(unread).toEqual([[0], [0], []]);
  await expect.poll(read, { timeout: 20_000 }).toEqual([[noorId, dinner], [], []]);

  await noor.page.evaluate((id) => messenger.stars?.toggle(id), dinner);
  await ofAll(() => messenger.stars?.reload());
  expect(await stars()).toEqual([[], [dinner], []]);
  await noor.page.evaluate((id) => messenger.clearChat(id), place.id);
  await expect.poll(shown).toEqual([['Dinner?'], [], []]);

  expect((await ada.client.rpc('set_disappearing', { p_room: place.id, p_seconds: 86_400 })).error).toBeNull();
  await ada.page.evaluate(() => messenger.chat?.send('Until tomorrow'));
  const last = () => ofAll(() => messenger.chat?.messages.at(-1)?.body);
  await expect.poll(last).toEqual(['Until tomorrow', 'Until tomorrow', undefined]);
  const notice = 'Ada set messages to disappear after 24 hours.';
  await backend.db.query(`update messages set expires_at = now() + interval '2 s' where expires_at is not null`);
  await expect.poll(shown).toEqual([['Dinner?', notice], [notice], []]);
});
