/*
 * Checks the chat's place on the screen and what counts as read, with two or three people who have
 * the same room open. Messages reach the database directly where only their presence matters, and
 * through the page where the sending counts. Being read is judged from the sender's side, by the
 * faces under a message or by the receipts, never by what the reader's own page claims.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { meet, press, said, write } from './chatPage';
import { it, pollAhead } from './world';

/** Three times what the app reads of a chat at once, and some more. */
const MANY = 320;

it('leaves the reader where they are, and counts nothing as read that nobody has seen', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id, member } = await meet(backend, 'friends', [...people]);
  await backend.db.query(
    `insert into messages (constellation_id, sender_member_id, kind, body, created_at)
     select $1, $2, 'text', 'Line ' || n, now() - interval '1 day' - (${MANY} - n) * interval '1 minute'
     from generate_series(1, ${MANY}) n`,
    [id, member[2]],
  );
  const first = `select id from messages where constellation_id = $1 and body = 'Line 1'`;
  // The reply quotes the very oldest line, far outside what is loaded when the chat opens.
  const quoted = (await backend.db.query<{ id: string }>(first, [id])).rows[0]?.id;
  const reply = {
    constellation_id: id,
    sender_member_id: member[1],
    kind: 'text',
    body: 'As then',
    reply_to: quoted,
  };
  expect((await people[1].client.from('messages').insert(reply)).error).toBeNull();
  // The clock has to be replaced before the page loads, so that the timers the page sets are
  // already under its control.
  await noor.clock.install();
  await Promise.all([ada, noor].map((page) => page.goto(`/thread/${id}`)));

  const last = said(ada, /As then/);
  await last.waitFor();
  await ada.mouse.move(200, 400);
  await ada.mouse.wheel(0, -600);
  // The text at a fixed point of the screen stands for the reader's place: if new messages shifted
  // the list, another line would lie there.
  const shown = () => ada.evaluate(() => document.elementFromPoint(150, 400)?.textContent);
  // Waits until the scroll has carried the last message out of sight. A message no longer in the
  // page has no box and counts as 1000, which passes as well.
  await expect.poll(async () => (await last.boundingBox())?.y ?? 1000).toBeGreaterThan(800);
  const before = await shown();
  await write(noor, 'Are you there?');
  await write(noor, 'Hello?');
  const latest = ada.getByRole('button', { name: /^2 .*Go to the newest$/ });
  await latest.waitFor();
  expect(await shown()).toBe(before);

  // Sam sees both at once. Ada only does when she goes there, and not while another page lies over the chat.
  await sam.goto(`/thread/${id}`);
  const faces = noor.getByText(/read by$/).locator('.. >> [aria-label]');
  const readers = () => faces.evaluateAll((all) => all.map((face) => face.getAttribute('aria-label')));
  // Ada has the chat open too but is scrolled up, so she must not be among the readers.
  await pollAhead(noor, readers).toEqual(['Sam']);
  await press(ada, /circle info/);
  await ada.waitForURL('**/chat-info/**');
  await ada.goBack();
  // Coming back from the other page must neither move her nor count the messages as read.
  await expect.poll(shown).toBe(before);
  expect(await readers()).toEqual(['Sam']);
  await latest.click();
  await ada.getByText('2 unread messages').waitFor();
  await pollAhead(noor, async () => (await readers()).sort()).toEqual(['Ada', 'Sam']);

  await ada.getByText('Tap to find it').click();
  await said(ada, /Line 1,/).waitFor();
  await expect.poll(async () => (await said(ada, /Line 1,/).boundingBox())?.y).toBeLessThan(300);
  const numbers = (all: Element[]) => all.map((line) => Number(/Line (\d+)/.exec(line.ariaLabel ?? '')?.[1]));
  const order = await ada.getByLabel(/Line \d+,/).evaluateAll(numbers); // in which keys and screen readers meet them
  // Sorted as numbers, because the default sort compares text and would put 10 before 2.
  expect(order).toEqual([...order].sort((a, b) => a - b));
});

it('counts nothing as read while the app is behind another one', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id } = await meet(backend, 'direct', [...people]);
  const [ada, noor] = [people[0].page, people[1].page];
  await Promise.all([ada, noor].map((page) => page.goto(`/thread/${id}`)));
  await noor.getByText('No messages yet. Say hello.').waitFor();
  // Covers the document's own state with a fixed value and sends the event that a real change
  // would bring. Without `configurable`, the second call could not define the property again.
  const turn = (state: 'hidden' | 'visible') =>
    noor.evaluate((now) => {
      Object.defineProperty(document, 'visibilityState', { value: now, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  await turn('hidden');
  await write(ada, 'Dinner?');
  // The message has to be on the hidden page already; otherwise it would be unread merely for not
  // having arrived.
  await said(noor, /Dinner/).waitFor();
  await noor.waitForTimeout(4_000);
  // A missing row and an empty `read_id` both count as unread.
  const isRead = async () => (await people[0].client.rpc('room_receipts', { p_room: id })).data?.[0]?.read_id != null;
  expect(await isRead()).toBe(false);
  await turn('visible');
  await expect.poll(isRead).toBe(true);
});

it('shows where new messages begin also to somebody who is there before they were counted', async ({
  backend,
  invite,
}) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const { id, member } = await meet(backend, 'direct', [...people]);
  const message = { constellation_id: id, sender_member_id: member[0], kind: 'text', body: 'Dinner?' };
  expect((await people[0].client.from('messages').insert(message)).error).toBeNull();
  const { page } = people[1];
  const line = said(page, /Dinner/);
  // Holds back the count of unread messages until the message itself is on the screen. That forces
  // the order in question, which would otherwise depend on which answer is faster.
  await page.route('**/rpc/my_unread_rooms', async (route) => {
    await line.waitFor();
    await route.continue();
  });
  await page.goto(`/thread/${id}`);
  await page.getByText('1 unread message').waitFor();
});
