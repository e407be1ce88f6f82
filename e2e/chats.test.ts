/*
 * Sends messages between two people's pages through the global messenger and checks what each page
 * then holds. The first test follows each kind of message to the other side, up to a video whose
 * sender's page is reloaded during the upload. The second reads the same values from three pages
 * at once, the third belonging to somebody outside the room, to tell apart what is shared, what is
 * private and what must stay hidden. Both open the chats before anything is sent, and poll for
 * what has to cross the network.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { bodies, meet, openChat, openMessenger } from './messengerPage';
import { it, pollAhead } from './world';

it('brings every kind of message to the other one, also a video whose page closes half-way', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  // Comes before the messenger is opened in the page, so that its timers run on the replaced
  // clock, which pollAhead is used with further down.
  await ada.page.clock.install();
  const [from, to] = await meet(backend, [ada, noor]);
  await openChat(ada.page, from.place);
  await openChat(noor.page, to.place);

  await ada.page.evaluate(() => messenger.chat?.send('Hello'));
  await expect.poll(() => bodies(noor.page)).toEqual(['Hello']);
  // The id is read from Noor's own copy and later compared with Ada's, so it also shows that both
  // sides know the message by the same id.
  await noor.page.evaluate(() => messenger.chat?.send('Hi', messenger.chat.messages[0]?.id));
  await expect.poll(() => bodies(ada.page)).toEqual(['Hello', 'Hi']);
  const [hello, hi] = await ada.page.evaluate(() => messenger.chat?.messages ?? []);
  expect(hi).toMatchObject({ replyTo: hello?.id, senderUserId: to.userId });

  await ada.page.evaluate(async () => {
    const [photo, file] = [await messenger.pick('photo.jpg'), await messenger.pick('plan.pdf')];
    // The size is given as 0, yet Noor must receive 50_000, so it has to be taken from the file
    // itself.
    await messenger.chat?.sendAttachments([
      { kind: 'photo', uri: photo },
      { kind: 'file', uri: file, name: 'Plan.pdf', size: 0, mime: 'application/pdf' },
    ]);
    // The length of 2.4 arrives as the body '2', while the peaks arrive unchanged.
    await messenger.chat?.sendVoice(await messenger.pick('voice.m4a'), 2.4, [1, 2]);
  });
  const kinds = (page: Page) => page.evaluate(() => messenger.chat?.messages.map(({ kind }) => kind).sort());
  await expect.poll(() => kinds(noor.page)).toEqual(['file', 'photo', 'text', 'text', 'voice']);
  const received = await noor.page.evaluate(() => messenger.chat?.messages ?? []);
  expect(received.find(({ kind }) => kind === 'file')?.file).toMatchObject({ name: 'Plan.pdf', size: 50_000 });
  expect(received.find(({ kind }) => kind === 'voice')).toMatchObject({ body: '2', peaks: [1, 2] });
  const delivered = () => ada.page.evaluate(() => messenger.chat?.receipts.map((one) => one.delivered?.id));
  await pollAhead(ada.page, delivered).toContain(received.at(-1)?.id);

  // Erasing leaves the message in its place in the list, without a body and with a time of
  // deletion.
  await ada.page.evaluate((id) => messenger.chat?.eraseForEveryone(id), hello?.id ?? '');
  const first = () => noor.page.evaluate(() => messenger.chat?.messages[0]);
  await expect.poll(first).toMatchObject({ body: null, deletedAt: expect.any(String) });

  await ada.page.evaluate(async () => {
    await messenger.chat?.sendAttachments([{ kind: 'video', uri: await messenger.film() }]);
  });
  const parts = () => ada.page.evaluate(() => messenger.chat?.outbox[0]?.parts?.length);
  // Looks every 5 ms, since the outbox entry has exactly two parts for a short while only and a
  // slower look could miss it.
  await expect.poll(parts, { timeout: 30_000, interval: 5 }).toBe(2);
  // Loading the page ends the upload and clears its memory. Nothing is sent again below, so the
  // video can arrive only from what was kept outside the page.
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
  const samId = await sam.signUp();
  await openMessenger(backend, sam);
  await sam.page.evaluate((userId) => messenger.resume(userId), samId);
  await openChat(ada.page, place);
  await openChat(noor.page, noorsPlace);
  await sam.page.evaluate((where) => messenger.openChat(where), place);

  // Answers in the order Ada, Noor, Sam. The function is sent to the pages as text, so it can use
  // messenger there but no variable of the test.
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
  // Each round types again, so a signal that was missed gets another chance. Just Noor may see
  // Ada's id, not Ada herself.
  await expect.poll(() => typing('Din')).toEqual([[], [adaId], []]);
  await expect.poll(() => typing('')).toEqual([[], [], []]);

  await ada.page.evaluate(() => messenger.chat?.send('Dinner?'));
  await expect.poll(shown).toEqual([['Dinner?'], ['Dinner?'], []]);
  await expect.poll(unread).toEqual([[0], [1], []]);
  // Having the message in an open chat doesn't make it read; that takes the markRead below.
  expect(await read()).toEqual([[], [], []]);
  const dinner = (await noor.page.evaluate(() => messenger.chat?.messages[0]?.id)) ?? '';
  await noor.page.evaluate(([room, id]) => messenger.unread.markRead(room, id), [place.id, dinner] as const);
  await expect.poll(unread).toEqual([[0], [0], []]);
  await expect.poll(read, { timeout: 20_000 }).toEqual([[noorId, dinner], [], []]);

  await noor.page.evaluate((id) => messenger.stars?.toggle(id), dinner);
  // All three read their stars anew, so that an empty list at Ada's isn't merely an old one.
  await ofAll(() => messenger.stars?.reload());
  expect(await stars()).toEqual([[], [dinner], []]);
  await noor.page.evaluate((id) => messenger.clearChat(id), place.id);
  await expect.poll(shown).toEqual([['Dinner?'], [], []]);

  // 86_400 seconds are the 24 hours named in the notice below.
  expect((await ada.client.rpc('set_disappearing', { p_room: place.id, p_seconds: 86_400 })).error).toBeNull();
  await ada.page.evaluate(() => messenger.chat?.send('Until tomorrow'));
  const last = () => ofAll(() => messenger.chat?.messages.at(-1)?.body);
  await expect.poll(last).toEqual(['Until tomorrow', 'Until tomorrow', undefined]);
  const notice = 'Ada set messages to disappear after 24 hours.';
  // Cuts the day down to two seconds. 'Dinner?' was sent before the setting and has no expiry, so
  // it stays with Ada, while Noor had already cleared it; the notice stays with both.
  await backend.db.query(`update messages set expires_at = now() + interval '2 s' where expires_at is not null`);
  await expect.poll(shown).toEqual([['Dinner?', notice], [notice], []]);
});
