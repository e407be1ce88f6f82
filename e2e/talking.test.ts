import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { room } from '../supabase/tests/kit';
import { it, type Person } from './world';

const BACKEND = /\/(auth|rest|functions|storage)\/v1\//;
/** Three times what the app reads of a chat at once, and some more. */
const MANY = 320;

/** People who share a room, each with the app open. */
async function meet(backend: Backend, kind: 'direct' | 'friends', people: [Person, ...Person[]]) {
  const join = async (person: Person) => {
    const id = await person.signUp();
    await backend.db.query('insert into profiles (id, display_name) values ($1, $2)', [id, person.name]);
    return { id };
  };
  const [first, ...others] = people;
  const ids = [await join(first), ...(await Promise.all(others.map(join)))] as const;
  const shared = await room(backend.db, kind, [...ids]);
  await Promise.all(people.map((person) => person.signIn()));
  return { id: shared.id, member: ids.map(({ id }) => shared.member[id] ?? ''), ids: ids.map(({ id }) => id) };
}

/** A message as it is read out: who says what, when, and how far it has come. */
const said = (page: Page, words: RegExp) => page.getByRole('group', { name: words });
const field = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true });
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();

async function write(page: Page, text: string) {
  await field(page).fill(text);
  await page.getByRole('button', { name: 'Send', exact: true }).click();
}

async function choose(page: Page, text: string, action: string) {
  await page.getByText(text, { exact: true }).click();
  await page.getByRole('button', { name: action, exact: true }).click();
}

/** Whether the phone has kept these words, which it does a moment after they show. */
const hasKept = (page: Page, words: string) =>
  page.evaluate(async (text) => {
    const databases = await (await navigator.storage.getDirectory()).getDirectoryHandle('expo-sqlite');
    for await (const file of databases.values()) {
      if (file instanceof FileSystemFileHandle && (await (await file.getFile()).text()).includes(text)) return true;
    }
    return false;
  }, words);

/** A finger that goes to the right over a message, too quickly to hold it. */
async function swipe(page: Page, message: RegExp) {
  const { x, y, height } = (await said(page, message).boundingBox()) ?? { x: 0, y: 0, height: 0 };
  const finger = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...to: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: to.map((by) => ({ x: x + by, y: y + height / 2 })) });
  await Promise.all([
    send('touchStart', 10),
    ...[30, 50, 70, 90, 110].map((by) => send('touchMove', by)),
    send('touchEnd'),
  ]);
}

it('lets two people talk, answer, react, and take back what they said', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'direct', [...people]);
  await ada.goto(`/thread/${id}`);
  await ada.getByText('No messages yet. Say hello.').waitFor();
  await write(ada, 'Dinner?');
  await said(ada, /^You: Dinner\?, .* · (sent|delivered)$/).waitFor();

  await noor.goto(`/thread/${id}`);
  await said(noor, /^Ada: Dinner\?/).waitFor();
  await said(ada, /^You: Dinner\?, .* · read$/).waitFor();
  await field(noor).pressSequentially('At');
  await ada.getByText('Noor is typing').waitFor();

  await swipe(noor, /Dinner/);
  await noor.getByLabel('Replying to Ada: Dinner?').waitFor();
  await write(noor, 'At eight');
  await said(ada, /^\w+: replying to You, At eight/).waitFor();
  expect(await ada.getByText('Noor is typing').count()).toBe(0);

  await choose(ada, 'At eight', 'React ❤️');
  await noor.getByRole('button', { name: /❤️/ }).waitFor();
  await choose(ada, 'At eight', 'Copy');
  await expect.poll(() => ada.evaluate(() => navigator.clipboard.readText())).toBe('At eight');

  await choose(ada, 'At eight', 'Delete for me');
  await ada.getByText('You deleted this message').waitFor();
  await press(ada, /^Undo/);
  await said(ada, /At eight/).waitFor();
  await choose(noor, 'At eight', 'Delete for everyone');
  await press(noor, 'Delete for everyone');
  await ada.getByText('Noor deleted this message').waitFor();

  await choose(noor, 'Dinner?', 'Report');
  await noor.getByRole('radio', { name: /^Spam or a scam/ }).click();
  await press(noor, 'Send report');
  const reports = () => backend.db.query('select reason from reports where constellation_id = $1', [id]);
  await expect.poll(async () => (await reports()).rows).toHaveLength(1);
});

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
  const quoted = (await backend.db.query<{ id: string }>(first, [id])).rows[0]?.id;
  const reply = {
    constellation_id: id,
    sender_member_id: member[1],
    kind: 'text',
    body: 'As then',
    reply_to: quoted,
  };
  expect((await people[1].client.from('messages').insert(reply)).error).toBeNull();
  await Promise.all([ada, noor].map((page) => page.goto(`/thread/${id}`)));

  const last = said(ada, /As then/);
  await last.waitFor();
  await ada.mouse.move(200, 400);
  await ada.mouse.wheel(0, -600);
  const shown = () => ada.evaluate(() => document.elementFromPoint(150, 400)?.textContent);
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
  await expect.poll(readers).toEqual(['Sam']);
  await press(ada, /circle info/);
  await ada.waitForURL('**/chat-info/**');
  await ada.goBack();
  await expect.poll(shown).toBe(before);
  expect(await readers()).toEqual(['Sam']);
  await latest.click();
  await ada.getByText('2 unread messages').waitFor();
  await expect.poll(async () => (await readers()).sort()).toEqual(['Ada', 'Sam']);

  await ada.getByText('Tap to find it').click();
  await said(ada, /Line 1,/).waitFor();
  await expect.poll(async () => (await said(ada, /Line 1,/).boundingBox())?.y).toBeLessThan(300);
  const numbers = (all: Element[]) => all.map((line) => Number(/Line (\d+)/.exec(line.ariaLabel ?? '')?.[1]));
  const order = await ada.getByLabel(/Line \d+,/).evaluateAll(numbers); // in which keys and screen readers meet them
  expect(order).toEqual([...order].sort((a, b) => a - b));
});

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
  await ada.getByText('Noor answered: In 10 minutes').waitFor();
  for (const words of ['Evening', 'Free to talk?']) await expect.poll(() => hasKept(ada, words)).toBe(true);

  await ada.context().route(BACKEND, (route) => route.abort());
  await ada.goto(`/thread/${id}`);
  await ada.getByText('Check-in', { exact: true }).waitFor();
  await ada.getByText(/^You're offline/).waitFor();
  await write(ada, 'From the train');
  await said(ada, /^You: From the train, .* · sending$/).waitFor();
  await ada.context().unroute(BACKEND);
  await said(noor, /From the train/).waitFor({ timeout: 50_000 });

  await field(ada).pressSequentially('Shall we');
  await backend.db.query('delete from memberships where id = $1', [member[0]]);
  await ada.getByText("You're no longer in that circle.").waitFor({ timeout: 10_000 });
  await ada.getByRole('heading', { name: 'Evening' }).waitFor(); // the chat stays whose it was
  expect(await field(ada).count()).toBe(0);
  expect(await ada.getByRole('button', { name: /call$/ }).count()).toBe(0);
  await backend.db.query('select private.enter_room($1, $2, true, true, true, true, false)', [id, ids[0]]);
  await expect.poll(() => field(ada).inputValue()).toBe('Shall we');
});
