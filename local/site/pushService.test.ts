/*
 * Tests push delivery against a real backend and database: a message is written, and the pushes
 * that it causes are read from the streams of listening pages. The tests share one backend, and
 * the last one closes it, so new tests belong before that one.
 */
import { once } from 'node:events';
import type { Readable } from 'node:stream';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { people, room, type Person, type TestRoom } from '../../supabase/tests/kit';
import { startBackend, type Backend } from '../backend';
import { createPushService, type PushService } from './pushService';

let backend: Backend;
let service: PushService;
let ada: Person;
let noor: Person;
let home: TestRoom;
const failures: unknown[] = [];

beforeAll(async () => {
  backend = await startBackend();
  service = createPushService(backend.db, (_, error) => failures.push(error));
  [ada, noor] = await people(backend.db, 'Ada', 'Noor');
  home = await room(backend.db, 'friends', [ada, noor]);
  await noor.ask(`select register_push_token('noor')`);
});
// The service goes first, because it waits for a delivery under way, and that still needs the
// database.
afterAll(async () => {
  await service.stop();
  await backend.close();
});

type Push = { id: string; title: string; body: string };

/** A page that listens under a token, and the pushes that it has heard. */
async function openPage(token: string) {
  const stream = (await service.listen(token)) as Readable;
  const heard: Push[] = [];
  stream.on('data', (piece) => {
    // The opening retry line has no data and is passed over; one piece may hold several events.
    for (const [, push = ''] of String(piece).matchAll(/^data: (.*)$/gm)) heard.push(JSON.parse(push) as Push);
  });
  // Waits for the close event, by which time the service has forgotten the page and no longer
  // claims pushes for its token.
  return { heard, leave: () => once(stream.destroy(), 'close') };
}

async function write(body: string) {
  await ada.ask(
    `insert into messages (id, constellation_id, sender_member_id, kind, body) values (gen_random_uuid(), $1, $2, 'text', $3)`,
    [home.id, home.member[ada.id], body],
  );
  await ada.ask('select wake($1)', [JSON.stringify({ kind: 'message', roomId: home.id })]);
}

it('brings pushes to the pages that listen, and keeps them for those that come back', async () => {
  const other = await openPage('somebody else');
  const first = await openPage('noor');
  await write('hello');
  await expect.poll(() => first.heard).toMatchObject([{ title: 'Ada · Evening', body: 'hello' }]);
  await first.leave();

  await write('are you there?');
  // Spans at least two delivery rounds of 200 ms. The other page keeps the timer going meanwhile,
  // so this shows that a push for a token without a page is left waiting.
  await new Promise((resolve) => setTimeout(resolve, 500));
  const again = await openPage('noor');
  // The same id as before means that both pushes carry one tag, so the later takes the earlier
  // one's place.
  await expect.poll(() => again.heard).toMatchObject([{ id: first.heard[0]?.id, body: 'are you there?' }]);
  expect(first.heard).toHaveLength(1);
  expect(other.heard).toEqual([]);
  expect(failures).toEqual([]);
});

it('streams to a page at an address of its own, until the backend ends', async () => {
  const answer = await fetch(`${backend.url}/local/pushes.stream?to=noor`);
  expect(answer.headers.get('content-type')).toBe('text/event-stream');
  // Not awaited yet, since the text is complete only when the stream ends, which closing the
  // backend brings about.
  const text = answer.text();
  await backend.close();
  expect(await text).toContain('retry:');
  expect((await text).match(/^data:/gm)).toBeNull(); // each was delivered once
});
