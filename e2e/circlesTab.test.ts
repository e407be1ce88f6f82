/*
 * Checks the row of a circle in the list: its last message, the time and the unread count must
 * follow new messages while the page stays open, without a reload.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('shows what was last said in a circle, when, and how much is unread, while somebody looks', async ({
  backend,
  invite,
}) => {
  const [ada, noor] = [
    await invite('Ada'),
    await invite('Noor', { timezoneId: 'Europe/Lisbon', reducedMotion: 'reduce' }),
  ];
  const [from, to] = [await ada.register(), await noor.register()];
  const { id, member } = await room(backend.db, 'friends', [{ id: from }, { id: to }]);
  await backend.db.query(`update constellations set name = 'Choir' where id = $1`, [id]);

  const { page } = noor;
  await noor.open('/sky');
  const tab = (name: string | RegExp) => page.getByRole('tab', { name });
  await tab(/^Circles/).click();
  await tab('Groups').click();
  const row = page.getByRole('button', { name: /^Choir, / });
  await row.waitFor();

  async function write(body: string) {
    const message = { constellation_id: id, sender_member_id: member[from], kind: 'text', body };
    // Takes created_at back from the database, so the expected time is that of the stored message
    // and not of the test's own clock.
    const { data, error } = await ada.client.from('messages').insert(message).select('created_at').single();
    expect(error).toBeNull();
    await noor.reachable();
    await ada.client.functions.invoke('ring', { body: { kind: 'message', roomId: id, line: body } });
    const clock = { hour: 'numeric', minute: '2-digit', timeZone: 'Europe/Lisbon', hourCycle: 'h23' } as const;
    // Drops one leading zero of the hour: 09:05 becomes 9:05 and 00:05 becomes 0:05, while 10:05
    // stays.
    return new Date(data?.created_at).toLocaleTimeString('en-GB', clock).replace(/^0(?=\d)/, '');
  }
  const spoken = () => row.getAttribute('aria-label');
  /** Sooner than the app looks by itself, which is every 30 s. */
  const soon = { timeout: 15_000 };
  // The expected text is put together before polling starts, so write runs once, not in every
  // round.
  await expect.poll(spoken, soon).toBe(`Choir, 1 unread, Dinner?, ${await write('Dinner?')}`);
  await expect.poll(spoken, soon).toBe(`Choir, 2 unread, At eight, ${await write('At eight')}`);

  await tab(/^Circles/).click();
  await page.getByText('No chats yet.').waitFor(); // the tab leads back to its first list
});
