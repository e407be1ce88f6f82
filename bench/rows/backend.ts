/*
 * Measures three costs on a local backend: a row insert until another client's feed tells of it, a
 * broadcast sent by a database function, and a single row read. The two signals are held against a
 * bare WebSocket echo, the read against its SQL run directly. Writer and listener are two
 * signed-in clients, and both kinds of signal end in the same replaceable callback, so only one
 * may be under way at a time. The reads run in a child process that reports its rate back.
 */
import { createClient, type RealtimeChannel } from '@supabase/supabase-js';
import { fork } from 'node:child_process';
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import WebSocket, { WebSocketServer } from 'ws';
import { startBackend, type Backend } from '../../local/backend';
import type { Measure } from '../run';
import { soon } from '../soon';
import { medianOf, ratePerSecond } from '../timing';

/**
 * The publication is what makes inserts reach the feed, and the policy on realtime.messages lets
 * signed-in people join the private topic. Row 0 is the one that both kinds of read fetch, so the
 * inserts measured later start at id 1.
 */
const TABLES = `
  create table public.bench_notes (id int primary key, body text not null);
  alter table public.bench_notes enable row level security;
  create policy everybody on public.bench_notes to authenticated using (true) with check (true);
  grant select, insert on public.bench_notes to authenticated;
  alter publication supabase_realtime add table public.bench_notes;
  create policy bench_inbox on realtime.messages for select to authenticated using (true);
  create function public.bench_relay(p_body text) returns void language plpgsql security definer set search_path = '' as $$
    begin perform realtime.send(jsonb_build_object('body', p_body), 'note', 'bench:inbox', true); end $$;
  grant execute on function public.bench_relay to authenticated;
  insert into public.bench_notes values (0, 'first');`;

/** What a signal between two people costs, against a bare echo on the same machine; and a read, against its query. */
export const measure: Measure = async (add) => {
  const backend = await startBackend();
  await backend.db.exec(TABLES);
  const [writer, listener] = await Promise.all([signIn(backend, 'ada'), signIn(backend, 'noor')]);
  const echo = await bareEcho();
  const theirs = await medianOf(200, echo.there);

  let heard = () => {};
  // Puts a new resolver in heard, so it has to be called before the write: a signal that came
  // first would go to the old resolver, and the wait would run out. The subscriptions call heard
  // from within an arrow function and so reach the present one.
  const nextHeard = () => soon('what was written, on the feed', new Promise<void>((resolve) => (heard = resolve)));
  await joined(
    listener
      .channel('feed')
      .on('postgres_changes', { event: 'INSERT', schema: 'public', table: 'bench_notes' }, () => heard()),
  );
  let id = 1;
  const ours = await medianOf(200, async () => {
    const arrival = nextHeard();
    const { error } = await writer.from('bench_notes').insert({ id: id++, body: 'hello' });
    if (error) throw error;
    await arrival;
  });
  add({ name: 'A row inserted until another feed has it', ours, against: 'a bare echo', theirs, unit: 'ms' });

  // The feed from before stays joined and calls the same heard. That does not disturb the count,
  // as bench_relay writes nothing to bench_notes and so only the broadcast answers.
  await joined(
    listener.channel('bench:inbox', { config: { private: true } }).on('broadcast', { event: 'note' }, () => heard()),
  );
  const relayed = await medianOf(200, async () => {
    const arrival = nextHeard();
    const { error } = await writer.rpc('bench_relay', { p_body: 'hello' });
    if (error) throw error;
    await arrival;
  });
  add({ name: 'A relayed signal', ours: relayed, against: 'a bare echo', theirs, unit: 'ms' });

  const { data } = await writer.auth.getSession();
  const reader = fork(
    join(__dirname, '..', 'reader.ts'),
    [backend.url, backend.anonKey, data.session?.access_token ?? ''],
    { execArgv: ['--import', 'tsx'] },
  );
  // The reader's message settles the promise, and the rejection at its later exit then has no
  // effect. An exit without a message, as after a failed read, becomes the error.
  const reads = await new Promise<number>((resolve, reject) => {
    reader.once('message', (rate) => resolve(Number(rate)));
    reader.once('exit', (code) => reject(new Error(`the reader ended with ${code}`)));
  });
  // Takes the same 8 and 3000 as the reader, and starts only when its rate is in, so the two do
  // not compete for the database.
  const queries = await ratePerSecond(8, 3000, () =>
    backend.db.query('select id, body from public.bench_notes where id = $1', [0]),
  );
  add({ name: 'One row read', ours: reads, against: 'its query alone', theirs: queries, unit: 'per second' });

  echo.close();
  await Promise.all([writer.removeAllChannels(), listener.removeAllChannels()]);
  await backend.close();
};

/**
 * A sign-up alone is not enough: the code from the mailbox has to be verified before the client is
 * handed back with a session. The token of that session is what the reader gets later.
 */
async function signIn(backend: Backend, name: string) {
  const client = createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });
  const { error } = await client.auth.signUp({ email: `${name}@bench.test`, password: 'evening-light' });
  if (error) throw error;
  const [mail] = await backend.mailbox.list(`${name}@bench.test`);
  const proof = await client.auth.verifyOtp({ email: `${name}@bench.test`, token: mail?.code ?? '', type: 'email' });
  if (proof.error) throw proof.error;
  return client;
}

/**
 * Any status but SUBSCRIBED rejects, even during the 200 ms of waiting. After that the promise is
 * settled, so the closing of the channels at the end changes nothing here.
 */
function joined(channel: RealtimeChannel): Promise<void> {
  return new Promise((resolve, reject) => {
    channel.subscribe((status, error) => {
      if (status === 'SUBSCRIBED') setTimeout(resolve, 200); // the feed itself starts a moment later
      else reject(error ?? new Error(status));
    });
  });
}

async function bareEcho() {
  // Port 0 lets the system pick a free port, which can be read from address() only once the server
  // is listening.
  const server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  server.on('connection', (socket) => socket.on('message', (data) => socket.send(data)));
  await once(server, 'listening');
  const socket = new WebSocket(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`);
  await once(socket, 'open');
  return {
    async there() {
      // Listens before it sends, so the answer cannot slip by. Answers carry no number, so two
      // calls at once would both take the first one.
      const answer = once(socket, 'message');
      socket.send('hello');
      await answer;
    },
    close() {
      socket.terminate();
      server.close();
    },
  };
}
