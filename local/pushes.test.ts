/*
 * Follows a push from a message in the database to a page that listens over HTTP. Both people and
 * their room are made once, on a backend that serves the whole file. write puts in a message as
 * Ada and wakes the delivery; openPage gathers what a token is sent; waiting counts what nobody
 * has claimed.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { people, room, type Person, type TestRoom } from '../supabase/tests/kit';
import { startBackend, type Backend } from './backend';

let backend: Backend;
let ada: Person;
let noor: Person;
let home: TestRoom;

beforeAll(async () => {
  backend = await startBackend();
  [ada, noor] = await people(backend.db, 'Ada', 'Noor');
  home = await room(backend.db, 'friends', [ada, noor]);
});
afterAll(() => backend.close());

/** A page that listens under a token, and the texts of the pushes that it has heard. */
async function openPage(token: string) {
  const leaving = new AbortController();
  const answer = await fetch(`${backend.url}/local/pushes.stream?to=${token}`, { signal: leaving.signal });
  const heard: { id: string; title: string; body: string }[] = [];
  async function listen() {
    for await (const piece of answer.body ?? []) {
      for (const [, push] of Buffer.from(piece)
        .toString()
        .matchAll(/^data: (.*)$/gm))
        heard.push(JSON.parse(push ?? ''));
    }
  }
  // Leaving aborts the request, which makes the loop throw. The catch swallows that, so that
  // awaiting leave just means that the reading has ended.
  const left = listen().catch(() => {});
  return { heard, leave: () => (leaving.abort(), left) };
}

async function write(body: string) {
  await ada.ask(
    `insert into messages (id, constellation_id, sender_member_id, kind, body) values (gen_random_uuid(), $1, $2, 'text', $3)`,
    [home.id, home.member[ada.id], body],
  );
  await ada.ask('select wake($1)', [JSON.stringify({ kind: 'message', roomId: home.id })]);
}

/**
 * `select from` names no columns, but still gives a row for each push.
 */
const waiting = async () =>
  (await backend.db.query('select from private.push_outbox where claimed_at is null')).rows.length;

it('brings pushes to the pages that listen, and keeps them for those that come back', async () => {
  await noor.ask(`select register_push_token('noor')`);
  const other = await openPage('nobody');
  await write('first');
  const page = await openPage('noor');
  await expect.poll(() => page.heard, { timeout: 1_000 }).toMatchObject([{ title: 'Ada · Evening', body: 'first' }]);
  await write('second');
  await expect.poll(() => page.heard, { timeout: 1_000 }).toHaveLength(2);
  expect(page.heard[1]?.id).toBe(page.heard[0]?.id); // takes its place

  await page.leave();
  await write('third');
  // Time enough for a push to be claimed by mistake. It has to wait in the outbox, though the page
  // of `nobody` is still open, because no page listens for `noor`.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(await waiting()).toBe(1);
  const again = await openPage('noor');
  await expect.poll(() => again.heard, { timeout: 1_000 }).toMatchObject([{ body: 'third' }]);
  expect(other.heard).toEqual([]);
  await again.leave();
  await other.leave();
});
