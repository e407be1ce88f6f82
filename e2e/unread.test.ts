/*
 * Checks the unread counts in the names of Noor's tabs while Ada writes into a circle and a
 * couple's room. Each message is stored and then announced through `ring`, and the tab has to
 * follow within 15 seconds. In the end one room is read elsewhere, and its count alone must go.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('counts on the tabs what somebody has just written, until it was read on another phone', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [await invite('Ada'), await invite('Noor')];
  const [from, to] = [await ada.register(), await noor.register()];
  const circle = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  const couple = await room(backend.db, 'couple', [{ id: from }, { id: to }]);

  const { page } = noor;
  await noor.open('/sky');
  /** Sooner than the app looks by itself, which is every 30 s. */
  const tab = (name: string) => page.getByRole('tab', { name, exact: true }).waitFor({ timeout: 15_000 });
  await tab('Circles');

  async function write({ id, member }: typeof circle) {
    const message = { constellation_id: id, sender_member_id: member[from], kind: 'text', body: 'Dinner?' };
    const { data, error } = await ada.client.from('messages').insert(message).select('id').single();
    expect(error).toBeNull();
    await noor.reachable();
    await ada.client.functions.invoke('ring', { body: { kind: 'message', roomId: id, line: 'said something' } });
    return data?.id;
  }
  await write(circle);
  await tab('Circles, 1 chat with unread messages');
  await write(couple);
  const last = await write(couple);
  // Circles count chats, couples count messages: one message in the circle gave 1 chat, two in the
  // couple's room give 2.
  await tab('Couples, 2 unread messages');

  // Noor's own client stands for the other phone, as it works apart from the page.
  await noor.client.rpc('mark_room_read', { p_room: couple.id, p_message: last });
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // picks this phone up again
  await tab('Couples');
  await tab('Circles, 1 chat with unread messages');
});
