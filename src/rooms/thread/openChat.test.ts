import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { arrive } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';
import { room } from '../../../supabase/tests/kit';

const { fetch } = globalThis;
type Fetch = typeof fetch;

let data: string;
let backend: Backend;
beforeAll(async () => {
  data = await mkdtemp(join(tmpdir(), 'velmora-chat-'));
  backend = await startBackend({ data });
});
afterAll(async () => {
  await backend.close();
  await rm(data, { recursive: true });
});
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => {
  vi.stubGlobal('fetch', fetch);
  vi.restoreAllMocks();
});

/** Two people with the chat between them open. The first one writes. */
async function talk(...names: [string, string]) {
  const load = async () => ({
    ...(await import('./openChat')),
    ...(await import('./queueing')),
    ...(await import('@/backend/data/owner')),
    ...(await import('@/platform/kept/storage')),
  });
  const people = [await arrive(backend, names[0], load), await arrive(backend, names[1], load)] as const;
  const home = await room(backend.db, 'friends', [...people]);
  const chats = people.map((person) => {
    person.setOwner(person.id);
    const chat = person.openChat(home.id);
    chat.outbox.join(home.member[person.id] ?? '');
    return { ...chat, close: chat.start() };
  });
  const write = (...texts: string[]) =>
    texts.forEach((text) => chats[0] && people[0].queueText(chats[0].outbox.add, text));
  const shown = () => chats.map(({ thread }) => thread.state.get().messages.map(({ body }) => body));
  write('Hello');
  await expect.poll(shown).toEqual([['Hello'], ['Hello']]);
  return {
    writer: people[0],
    write,
    shown,
    waiting: () => chats[0]?.outbox.items.get().map(({ body }) => body),
    async leave() {
      for (const { close } of chats) close();
      for (const person of people) await person.leave();
    },
  };
}

it('brings each text once, in order and at once again after the server restarted before it had answered', async () => {
  const { write, shown, waiting, leave } = await talk('Ada', 'Noor');
  let closing: Promise<void> | undefined;
  vi.stubGlobal('fetch', async (...[to, init]: Parameters<Fetch>) => {
    const answer = await fetch(to, init);
    if (closing || init?.method !== 'POST' || !String(to).includes('/rest/v1/messages')) return answer;
    closing = backend.close();
    throw new TypeError('fetch failed');
  });
  write('two', 'three');
  await expect.poll(() => closing !== undefined).toBe(true);
  write('four');
  await closing;
  backend = await startBackend({ data, port: Number(new URL(backend.url).port) });
  const all = ['Hello', 'two', 'three', 'four'];
  await expect.poll(shown, { timeout: 30_000 }).toEqual([all, all]);
  await expect.poll(waiting).toEqual([]);
  write('five');
  await expect.poll(() => shown()[1]?.at(-1), { timeout: 5_000 }).toBe('five'); // long before a chat reads anew by itself
  await leave();
});

it('keeps texts waiting in order while a session that has run out can’t be renewed, and sends them when it can', async () => {
  const { writer, write, shown, waiting, leave } = await talk('Sam', 'Ida');
  const [key = ''] = await writer.storage.keys('sb-');
  const session = JSON.parse((await writer.storage.read(key)) ?? '');
  await writer.storage.write(key, JSON.stringify({ ...session, expires_at: 1 }));
  let renewals = 0;
  let texts = 0;
  vi.stubGlobal('fetch', async (...[to, init]: Parameters<Fetch>) => {
    if (init?.method === 'POST' && String(to).includes('/rest/v1/messages')) texts++;
    return String(to).includes('/token') && renewals++ === 0 ? new Response('{}', { status: 503 }) : fetch(to, init);
  });
  write('two', 'three');
  await expect.poll(() => renewals).toBeGreaterThan(0);
  expect([waiting(), texts]).toEqual([['two', 'three'], 0]);
  const all = ['Hello', 'two', 'three'];
  await expect.poll(shown, { timeout: 30_000 }).toEqual([all, all]);
  await expect.poll(waiting).toEqual([]);
  expect(texts).toBe(2);
  await leave();
});
