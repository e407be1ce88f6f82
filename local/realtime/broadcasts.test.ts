/*
 * Checks how broadcasts travel over the socket, from SQL and over HTTP, and whom they reach on
 * public and private channels. One real-time service runs for the whole file, with the policies
 * from beforeAll, and its clients hang up before each test. enter joins a channel as a person and
 * gathers what it hears, in order; say sends on a channel. Beside the listeners that must hear
 * stand others that must not.
 */
import { randomUUID } from 'node:crypto';
import type { RealtimeChannel } from '@supabase/supabase-js';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { joined, soon, startRealtime, type RealtimeKit } from './kit';

let kit: RealtimeKit;
const [ana, ben] = [randomUUID(), randomUUID()];

beforeAll(async () => {
  // `inbox` lets people read topics that end in `@` and their own id, but gives no right to send;
  // `hall` lets everybody signed in do both. `broken` fails for whoever isn't signed in, since a
  // topic such as `x` is no int. The row from two hours ago has to be gone later.
  kit = await startRealtime(`
    create policy inbox on realtime.messages for select to authenticated
      using (extension = 'broadcast' and (select realtime.topic()) like '%@' || (select auth.uid()));
    create policy hall on realtime.messages for all to authenticated using (realtime.topic() = 'hall') with check (topic = 'hall');
    insert into realtime.messages (topic, extension, inserted_at) values ('old', 'broadcast', now() - interval '2 hours');
    create policy broken on realtime.messages for select to anon using (topic::int > 0);
  `);
});
afterAll(() => kit.close());
beforeEach(() => kit.hangUp());

async function enter(person: string, name: string, config: object = {}) {
  const phone = await kit.phone(kit.tokenFor(person));
  const heard: unknown[] = [];
  const channel = phone.channel(name, { config }).on('broadcast', { event: '*' }, ({ event, payload }) => {
    heard.push([event, payload]);
  });
  return { heard, channel: await joined(channel) };
}

const say = (channel: RealtimeChannel, payload: unknown) => channel.send({ type: 'broadcast', event: 'say', payload });

it('relays to everyone else on the channel, and to the sender only when asked', async () => {
  const a = await enter(ana, 'lobby', { broadcast: { ack: true } });
  const b = await enter(ben, 'lobby', { broadcast: { self: true } });
  const elsewhere = await enter(ben, 'lobby2');
  expect(await say(a.channel, { text: 'привет' })).toBe('ok');
  // Bytes such as 0 and 255 show that a binary payload isn't passed through text. Ben has `self`
  // on and hears both messages, Ana hears just his: hence 1 and 2.
  await say(b.channel, new Uint8Array([0, 255, 7]).buffer);
  await soon(() => expect([a.heard.length, b.heard.length]).toEqual([1, 2]));
  expect(b.heard[0]).toEqual(['say', { text: 'привет' }]);
  for (const { heard } of [a, b]) {
    expect([...new Uint8Array((heard.at(-1) as [string, ArrayBuffer])[1])]).toEqual([0, 255, 7]);
  }
  expect(elsewhere.heard).toEqual([]);
});

it('lets the policies decide who joins a private channel and who sends there', async () => {
  await expect(enter(ben, `ring:1@${ana}`, { private: true })).rejects.toThrow(
    `CHANNEL_ERROR: Unauthorized: You do not have permissions to read from this Channel topic: ring:1@${ana}`,
  );
  const nobody = await kit.phone();
  await expect(joined(nobody.channel('x', { config: { private: true } }))).rejects.toThrow(
    /^CHANNEL_ERROR: invalid input syntax/,
  );

  // Ana may read here but not send. No acknowledgement comes, so the send times out after 100 ms,
  // and despite `self` she hears nothing.
  const inbox = await enter(ana, `ring:1@${ana}`, { private: true, broadcast: { self: true, ack: true } });
  expect(await inbox.channel.send({ type: 'broadcast', event: 'say', payload: {} }, { timeout: 100 })).toBe(
    'timed out',
  );
  expect(inbox.heard).toEqual([]);

  const [a, b] = [await enter(ana, 'hall', { private: true }), await enter(ben, 'hall', { private: true })];
  // The same name, but not private, and so another channel: it joins without the policies and
  // hears nothing of the private one.
  const eavesdropper = await enter(ben, 'hall');
  await say(a.channel, { n: 1 });
  await soon(() => expect(b.heard).toEqual([['say', { n: 1 }]]));
  expect(eavesdropper.heard).toEqual([]);
  expect((await kit.db.query('select from realtime.messages')).rows).toEqual([]); // neither old ones nor those that were written to ask
});

it('sends from SQL once the transaction has committed', async () => {
  const { heard } = await enter(ana, `ring:1@${ana}`, { private: true });
  const eavesdropper = await enter(ben, `ring:1@${ana}`);
  const send = `select realtime.send($1, 'ring', $2)`;
  const failed = kit.db.transaction(async (tx) => {
    await tx.query(send, ['{"n":0}', `ring:1@${ana}`]);
    throw new Error('never mind');
  });
  await expect(failed).rejects.toThrow('never mind');
  // 20,000 bytes in UTF-8: a long payload must arrive whole, and still before the short ones sent
  // after it.
  const text = 'ж'.repeat(10_000);
  await kit.db.transaction(async (tx) => {
    await tx.query(send, ['{"id":1}', null]); // can't be sent, which must not undo the rest
    await tx.query(send, [JSON.stringify({ id: 1, text }), `ring:1@${ana}`]);
    for (const id of [2, 2, 3]) await tx.query(send, [JSON.stringify({ id }), `ring:1@${ana}`]);
    // A wait inside the open transaction, in which a broadcast sent too early would show.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(heard).toEqual([]);
  });
  await soon(() => expect(heard).toHaveLength(4));
  expect(heard).toEqual([{ id: 1, text }, { id: 2 }, { id: 2 }, { id: 3 }].map((payload) => ['ring', payload]));
  await kit.db.query(`select realtime.send('{}', 'ring', 'public', false)`);
  expect(eavesdropper.heard).toEqual([]);
});

it('takes broadcasts over HTTP from clients that have not joined', async () => {
  const open = await enter(ana, 'a/b é');
  const hall = await enter(ana, 'hall', { private: true });
  const inbox = await enter(ana, `x@${ana}`, { private: true });
  const phone = await kit.phone(kit.tokenFor(ben));
  // Sending on a channel that was never joined falls back to HTTP, and the library warns about
  // that.
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  expect(await say(phone.channel('a/b é'), { n: 1 })).toBe('ok');
  warn.mockRestore();
  const hidden = { config: { private: true } };
  expect(await phone.channel('hall', hidden).httpSend('say', { n: 2 })).toEqual({ success: true });
  // Ben may not send to Ana's inbox. The answer isn't looked at; what counts is that the inbox is
  // still empty once the next send has arrived.
  await phone.channel(`x@${ana}`, hidden).httpSend('say', { n: 3 });
  await phone.channel('a/b é').httpSend('say', new Uint8Array([1, 2]));
  await soon(() => expect(open.heard).toHaveLength(2));
  expect(open.heard[0]).toEqual(['say', { n: 1 }]);
  expect(new Uint8Array((open.heard[1] as [string, ArrayBuffer])[1])).toEqual(new Uint8Array([1, 2]));
  expect(hall.heard).toEqual([['say', { n: 2 }]]);
  expect(inbox.heard).toEqual([]);
});
