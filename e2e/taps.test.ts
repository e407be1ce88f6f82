/*
 * Two tests of where a tapped notification leads. Ada's client stores a message and calls the
 * function `ring`, then Noor's window shows the notification, is tapped and must land in the right
 * chat. The first test follows one tap and a fresh start afterwards, the second taps again and
 * again and then walks back.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('opens the chat of a tapped notification, and goes straight home when it is opened again', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = [await ada.register(), await noor.register()];
  const { id, member } = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  await noor.open('/sky');

  const message = { constellation_id: id, sender_member_id: member[from], kind: 'text', body: 'Dinner?' };
  expect((await ada.client.from('messages').insert(message)).error).toBeNull();
  // This comes before `ring`, because a push sent while no token is stored for Noor would reach no
  // phone.
  await noor.reachable();
  await ada.client.functions.invoke('ring', { body: { kind: 'message', roomId: id, line: 'said something' } });
  await expect.poll(noor.notifications.shown).toMatchObject([{ body: 'Dinner?' }]);
  await noor.notifications.tap('Ada · Evening');
  await noor.page.waitForURL(`**/thread/${id}`);

  // The start page is loaded anew after the tap. If the tap were still remembered, this would lead
  // to the chat instead of `/sky`.
  await noor.page.goto('/');
  await noor.page.waitForURL('**/sky');
});

it('opens each room once, however many notifications are tapped', async ({ backend, invite }) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = [await ada.register(), await noor.register()];
  const us = await room(backend.db, 'couple', [{ id: from }, { id: to }]);
  const circle = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  await noor.open('/sky');
  const sees = (field: string) => noor.page.getByText(field, { exact: true }).filter({ visible: true }).waitFor();
  const taps = [
    { told: us, title: 'Ada', field: 'Message Ada' },
    { told: circle, title: 'Ada · Evening', field: 'Message Evening' },
  ];
  // Three rounds over two rooms make six taps, ending in the circle. Two steps back must still be
  // enough: the first shows the couple's chat, the second `/sky`. A room opened twice would need
  // more.
  for (const { told, title, field } of [...taps, ...taps, ...taps]) {
    const message = { constellation_id: told.id, sender_member_id: told.member[from], kind: 'text', body: 'Dinner?' };
    expect((await ada.client.from('messages').insert(message)).error).toBeNull();
    await noor.reachable();
    await ada.client.functions.invoke('ring', { body: { kind: 'message', roomId: told.id, line: 'said something' } });
    await expect.poll(noor.notifications.shown).toMatchObject([{ title }]);
    await noor.notifications.tap(title);
    await sees(field);
  }
  const back = noor.page.getByRole('button', { name: /^Back/ }).filter({ visible: true });
  await back.click();
  await sees('Message Ada');
  await back.click();
  await noor.page.waitForURL('**/sky');
});
