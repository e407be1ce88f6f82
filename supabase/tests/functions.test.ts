/*
 * Runs the edge functions against a local backend, with one small HTTP server playing the push and
 * routing services. The functions are copied to a temporary folder together with their settings,
 * which point at that server, so it has to listen before the backend starts. Tests prepare rows
 * and clients, invoke a function, and then read what came back and what the server kept in pushed.
 * Backend and database are shared by the whole run, so rows of one test are still there in the
 * next.
 */
import { createHmac, generateKeyPairSync, randomUUID } from 'node:crypto';
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from '../../local/backend';
import { people, room, type Person } from './kit';

const folder = mkdtempSync(join(tmpdir(), 'velmora-functions-'));
type Sent = {
  token: string;
  data: Record<string, string>;
  android: { ttl: string; priority: string; collapse_key?: string };
};
/**
 * The server below reads routes and isDown at each request, so a test changes its behaviour by
 * assigning them. Only pushed is emptied before each test: whoever sets isDown has to set it back,
 * and routes stay as they were left.
 */
let pushed: Sent[] = [];
let routes: { distance: number; duration: number }[] = [];
let isDown = false;

// The push service and the routing service, as far as the functions know them.
const elsewhere = createServer(async (request, response) => {
  let text = '';
  for await (const part of request) text += String(part);
  const answer = (status: number, body: unknown) => response.writeHead(status).end(JSON.stringify(body));
  // Token and routes are answered before isDown is looked at, so an outage stops pushes alone.
  // They also have to come before JSON.parse, which would throw on a request without a body.
  if (request.url === '/token') return answer(200, { access_token: 'let me in', expires_in: 3600 });
  // With routes set, the one for bikes hangs up while the others answer; with none set, all of
  // them answer with an empty list.
  if (request.url?.startsWith('/route/bike') && routes.length > 0) return request.socket.destroy();
  if (request.url?.startsWith('/route')) return answer(200, { routes });
  if (isDown) return request.socket.destroy();
  if (request.headers.authorization !== 'Bearer let me in') return answer(401, {});
  const { message } = JSON.parse(text) as { message: Sent };
  // A push whose data has a key named from is refused and never reaches pushed, so a test that
  // waits for it fails.
  if ('from' in message.data) return answer(400, { error: 'Invalid data payload key: from' });
  // The push service does not know tokens that begin with gone; the first test expects the row of
  // such a phone to be deleted after this 404.
  if (message.token.startsWith('gone')) return answer(404, {});
  pushed.push(message);
  return answer(200, {});
});

let backend: Backend;
beforeAll(async () => {
  // Port 0 lets the system choose a free one, and address() knows it only once the server listens,
  // hence the wait.
  await new Promise<void>((listening) => elsewhere.listen(0, '127.0.0.1', listening));
  const address = `http://127.0.0.1:${(elsewhere.address() as AddressInfo).port}`;
  cpSync(fileURLToPath(new URL('../functions', import.meta.url)), folder, { recursive: true });
  const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
  const account = {
    project_id: 'velmora',
    client_email: 'pushes@velmora.test',
    token_uri: `${address}/token`,
    private_key: privateKey.export({ type: 'pkcs8', format: 'pem' }),
  };
  const settings = {
    PUSH_ACCOUNT: JSON.stringify(account),
    PUSH_URL: address,
    TIDY_SECRET: 'broom',
    TURN_URLS: 'turn:a,turns:b',
    TURN_SECRET: 'salt',
    ROUTING_URL: `${address}/route/{way}`,
  };
  // The account is JSON with double quotes and the escaped line breaks of the key, which single
  // quotes keep as they are. A value that had a single quote itself would end too early.
  writeFileSync(
    join(folder, '.env'),
    Object.entries(settings)
      .map(([name, value]) => `${name}='${value}'`)
      .join('\n'),
  );
  backend = await startBackend({ functions: folder });
});
beforeEach(() => void (pushed = []));
afterAll(async () => {
  await backend.close();
  elsewhere.close();
  rmSync(folder, { recursive: true });
});

/**
 * Signs in over HTTP, so the functions see a real session. The password has to be the one that
 * people() sets for everybody, and the ws package brings the socket that Node may lack.
 */
const clientOf = async (person: Person) => {
  const client = createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });
  await client.auth.signInWithPassword({ email: person.email, password: 'evening-light' });
  return client;
};

it('rings the phones of others and forgets those that are gone', async () => {
  const [ann, ben] = await people(backend.db, 'Ann', 'Ben');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  const client = await clientOf(ann);
  await client.storage.from('avatars').upload(`${ann.id}/1.jpg`, new Blob(['photo'], { type: 'image/jpeg' }));
  await client
    .from('profiles')
    .update({ photo_path: `${ann.id}/1.jpg` })
    .eq('id', ann.id);
  // Ben has three phones: one that wants finished texts, one that draws from bare data, and one
  // whose token the push service no longer knows.
  for (const [token, draws] of [
    ['plain', 0],
    ['drawing', 1],
    ['gone', 0],
  ])
    await ben.ask('select register_push_token($1, p_draws => $2)', [token, draws]);
  const body = {
    kind: 'call',
    roomId: circle.id,
    to: [ben.id],
    mode: 'direct',
    media: 'audio',
    ringId: randomUUID(),
    callKey: `dm:${[ann.id, ben.id].toSorted().join(':')}`,
  };
  // Ben counts once: two of his three phones take the push, and sent is still 1.
  expect(await client.functions.invoke('ring', { body })).toMatchObject({ data: { sent: 1 }, error: null });
  const [drawn, plain] = pushed.toSorted((a, b) => a.token.localeCompare(b.token));
  const tag = `call-${body.ringId}`;
  expect(plain?.data).toMatchObject({ title: 'Ann', message: 'is calling you', channelId: 'calls_v2', tag });
  expect(drawn?.data).toMatchObject({ kind: 'call', tag });
  expect(drawn?.data.title).toBeUndefined(); // or it would show twice
  expect(pushed.filter((push) => 'notification' in push)).toEqual([]); // which would run nothing on the phone
  // The link to the photo has to open without a session, as this fetch sends no header.
  expect(await (await fetch(drawn?.data.photo ?? '')).text()).toBe('photo');
  expect((await backend.db.query('select token from private.push_tokens order by 1')).rows).toEqual([
    { token: 'drawing' },
    { token: 'plain' },
  ]);
  const urgent = () => pushed.map(({ data, android }) => [data.kind, android.priority]);
  expect(urgent()[0]).toEqual(['call', 'high']);
  pushed = [];
  for (const why of ['answered', 'gone']) {
    await client.functions.invoke('ring', { body: { ...body, kind: 'call-cancel', why } });
  }
  // Sorting by token gives drawing, drawing, plain, plain, and equal tokens keep the order of
  // arrival. So the last two went to the plain phone: nothing to show and no hurry when the call
  // was answered, then Missed call under the tag of the ringing.
  const [, , silent, missed] = pushed.toSorted((a, b) => a.token.localeCompare(b.token));
  expect([silent?.android.priority, silent?.data.title]).toEqual(['normal', undefined]);
  expect([missed?.android.priority, missed?.data.message, missed?.data.tag]).toEqual(['high', 'Missed call', tag]);
  const { error } = await client.functions.invoke('ring', { body: { ...body, roomId: randomUUID() } });
  expect(await error.context.json()).toEqual({ error: 'not_allowed' });
});

it('leaves to phones that draw only what they can draw, and tries again what did not get through', async () => {
  const [ann, ben] = await people(backend.db, 'Ann', 'Ben');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  await ben.ask(`select register_push_token('artist', p_draws => 1)`);
  const client = await clientOf(ann);
  await client.rpc('send_flare', {
    p_constellation: circle.id,
    p_to_member: circle.member[ben.id],
    p_kind: 'home_safe',
    p_body: 'Home safe?',
  });
  const ring = () => client.functions.invoke('ring', { body: { kind: 'flare', roomId: circle.id, to: [ben.id] } });
  isDown = true;
  expect((await ring()).data).toEqual({ sent: 1 }); // no word about his phones
  isDown = false;
  // Taking the claim off the row lets the next ring pick it up again at once.
  await backend.db.query('update private.push_outbox set claimed_at = null');
  const [message] = await ben.ask<{ id: string }>(
    'insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3) returning id',
    [circle.id, circle.member[ben.id], 'Hello'],
  );
  await client.rpc('set_reaction', { p_message: message?.id, p_emoji: '❤️' });
  await ring();
  // Pushes may arrive after the function has answered, so the test waits for both. The flare is
  // one of them, which shows that the outage did not lose it.
  await expect.poll(() => pushed).toHaveLength(2);
  const [flare, reaction] = pushed.toSorted((a, b) => (a.data.kind ?? '').localeCompare(b.data.kind ?? ''));
  expect(reaction?.data).toMatchObject({ title: 'Ann', message: 'reacted ❤️' });
  expect(flare?.data.title).toBeUndefined();
  expect(flare?.data).toMatchObject({ style: '2', head: 'Home safe?', tag: `checkin-${flare?.data.flareId}` });
});

it('lets a newer push take the place of an older one in chats alone', async () => {
  const [ann, ben] = await people(backend.db, 'Ann', 'Ben');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  await ben.ask(`select register_push_token('offline')`);
  const say = async (by: Person) => {
    const [said] = await by.ask<{ id: string }>(
      `insert into messages (constellation_id, sender_member_id, body) values ($1, $2, 'Hello') returning id`,
      [circle.id, circle.member[by.id]],
    );
    return said?.id;
  };
  // Ann reacts to Ben's message and writes one herself, so two chat pushes wait for him beside the
  // flare; the watch call adds the fourth.
  await ann.ask('select set_reaction($1, $2)', [await say(ben), '❤️']);
  await say(ann);
  await ann.ask(`select send_flare($1, $2, 'home_safe', 'Home safe?')`, [circle.id, circle.member[ben.id]]);
  const client = await clientOf(ann);
  for (const kind of ['message', 'flare', 'watch']) {
    await client.functions.invoke('ring', { body: { kind, roomId: circle.id, to: [ben.id] } });
  }
  await expect.poll(() => pushed).toHaveLength(4);
  const keys = Object.fromEntries(pushed.map(({ data, android }) => [data.line, android.collapse_key]));
  const chat = expect.stringMatching(/^chat-[012]$/);
  expect(keys).toEqual({ 'reacted ❤️': chat, Hello: chat, Ann: undefined, 'is waiting in Watch': undefined });
});

it('tells whether a password is right, to anybody and without a session', async () => {
  const [ann] = await people(backend.db, 'Ann');
  const client = createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });
  const check = async (password: unknown) =>
    (
      await client.functions.invoke('sign-in', {
        body: { email: ann.email, password },
        headers: { 'x-forwarded-for': '203.0.113.7', 'cf-connecting-ip': '203.0.113.7' },
      })
    ).data;
  // The awaits run from left to right, which the counts rely on: the right password first, then a
  // wrong one that leaves 4 tries, then an object, which costs a try too and leaves 3.
  expect([await check('evening-light'), await check('wrong'), await check({ odd: true })]).toEqual([
    { result: 'ok' },
    { result: 'wrong', left: 4 },
    { result: 'wrong', left: 3 },
  ]);
  // Whoever writes another address into the header still counts as who they are.
  expect((await backend.db.query('select ip::text as ip from private.sign_in_networks')).rows).toEqual([
    { ip: '127.0.0.1/32' },
  ]);
});

it('tells callers that they sent nonsense', async () => {
  const [ann] = await people(backend.db, 'Ann');
  const client = await clientOf(ann);
  // Empty bodies, ids that are no uuid, and a zero character, which Postgres cannot keep in text:
  // each has to come back as the caller's error, 400, and not as a failure of the server.
  const cases: [string, object][] = [
    ['travel-times', {}],
    ['travel-times', { roomId: 'no id', memberId: ann.id }],
    ['ring', { kind: 'invite', invitationId: 'no id' }],
    ['ring', { kind: 'message', roomId: 'a\u0000' }],
  ];
  for (const [name, body] of cases) {
    const { error } = await client.functions.invoke(name, { body });
    expect([name, body, error?.context.status]).toEqual([name, body, 400]);
  }
  const { data } = await client.auth.getSession();
  // These bodies are valid JSON but nested 2,000 and 100,000 deep, enough to overflow code that
  // walks them by recursion. They are put together as text, since JSON.stringify could run into
  // the same limit.
  for (const depth of [2_000, 100_000]) {
    const answer = await fetch(`${backend.url}/functions/v1/ring`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${data.session?.access_token}`, apikey: backend.anonKey },
      body: `{"kind": "message", "roomId": ${'['.repeat(depth)}${']'.repeat(depth)}}`,
    });
    expect([depth, answer.status]).toEqual([depth, 400]);
  }
  const stranger = createClient(backend.url, backend.anonKey, { realtime: { transport: WebSocket as never } });
  expect((await stranger.functions.invoke('ring', { body: {} })).error?.context.status).toBe(401);
});

it('removes dead files, for who knows the secret', async () => {
  const [ann] = await people(backend.db, 'Ann');
  const circle = await room(backend.db, 'friends', [ann]);
  const client = await clientOf(ann);
  await client.storage.from('media').upload(`${circle.id}/${ann.id}/a.txt`, new Blob(['words']));
  await client.rpc('leave_constellation', { p_constellation: circle.id });
  const tidy = (secret: string) =>
    fetch(`${backend.url}/functions/v1/tidy`, { method: 'POST', headers: { 'x-tidy-secret': secret } });
  // The refused call must remove nothing, or the next one would not find its 1. The second call
  // with the right secret finds 0, so a removed file is not counted again.
  expect((await tidy('mop')).status).toBe(401);
  expect(await (await tidy('broom')).json()).toMatchObject({ removed: 1 });
  expect(await (await tidy('broom')).json()).toMatchObject({ removed: 0 });
});

/** What a hosted project has and this database hasn't, as far as the schedule uses it. */
const HOSTED = `
  create schema cron;
  create table cron.job (name text primary key, at text, command text);
  create function cron.schedule(text, text, text) returns void language sql as
    'insert into cron.job values ($1, $2, $3) on conflict (name) do update set command = $3';
  create schema net;
  create table net.requests (url text, headers jsonb);
  create function net.http_post(
    url text, body jsonb default '{}', params jsonb default '{}', headers jsonb default '{}', timeout_milliseconds int default 5000
  ) returns void language sql as 'insert into net.requests values ($1, $4)';
  create table cron.job_run_details (runid int, start_time timestamptz);
  insert into cron.job_run_details values (1, now() - interval '4 days'), (2, now());
  create schema vault;
  create table vault.decrypted_secrets (name text, decrypted_secret text);`;

it('tidies when the schedule of a hosted project says so', async () => {
  const address = `${backend.url}/functions/v1/tidy`;
  await backend.db.exec(HOSTED);
  // The extra secret called other makes sure that the schedule picks its address and secret by
  // name.
  await backend.db.query(
    `insert into vault.decrypted_secrets values ('tidy_address', $1), ('tidy_secret', 'broom'), ('other', 'x')`,
    [address],
  );
  const schedule = readFileSync(new URL('../schedule.sql', import.meta.url), 'utf8');
  const extensions = /^create extension if not exists (pg_cron|pg_net);$/gm;
  // Run twice, since a schedule has to bear being applied again: there must still be just two jobs
  // below. The lines for the extensions are cut out because this database lacks them.
  for (let run = 0; run < 2; run++) await backend.db.exec(schedule.replace(extensions, ''));
  const { rows: jobs } = await backend.db.query<{ at: string; command: string }>('select at, command from cron.job');
  expect(jobs.map(({ at }) => at)).toEqual(['* * * * *', '17 3 * * *']);
  // Runs the nightly job by hand; of the two noted runs, the one from four days ago goes and the
  // one from now stays.
  await backend.db.exec(jobs[1]?.command ?? '');
  expect((await backend.db.query('select runid from cron.job_run_details')).rows).toEqual([{ runid: 2 }]);
  await backend.db.exec(jobs[0]?.command ?? '');
  const { rows } = await backend.db.query<{ url: string; headers: Record<string, string> }>(
    'select * from net.requests',
  );
  // net.http_post above only notes a request, so the test sends the noted ones itself, with the
  // url and headers that the schedule chose. One answer means that one request was made.
  const answers = rows.map(({ url, headers }) => fetch(url, { method: 'POST', headers, body: '{}' }));
  expect(await Promise.all(answers.map(async (answer) => (await answer).json()))).toEqual([{ sent: 0, removed: 0 }]);
});

it('gives credentials for the relay of calls', async () => {
  const [ann] = await people(backend.db, 'Ann');
  const { data } = await (await clientOf(ann)).functions.invoke('turn-credentials');
  const [server] = data.iceServers;
  expect(server).toMatchObject({ urls: ['turn:a', 'turns:b'], username: `${data.expiresAt}:${ann.id}` });
  // The relay shares this key and derives the password from the username in the same way, so a
  // changed username, with its expiry at the front, would no longer fit.
  expect(server.credential).toBe(createHmac('sha1', 'salt').update(server.username).digest('base64'));
});

it('measures the ways between two who share their places', async () => {
  const [ann, ben] = await people(backend.db, 'Ann', 'Ben');
  const circle = await room(backend.db, 'friends', [ann, ben]);
  const client = await clientOf(ann);
  const ask = async () => {
    const { data, error } = await client.functions.invoke('travel-times', {
      body: { roomId: circle.id, memberId: circle.member[ben.id] },
    });
    return error ? [error.context.status, await error.context.json()] : data;
  };
  expect(await ask()).toEqual([400, { error: 'you_are_not_sharing' }]);
  await backend.db.query('update memberships set share_exact = true where constellation_id = $1', [circle.id]);
  await backend.db.query(
    `insert into beacons (member_id, captured_at, exact_lat, exact_lng, exact_at) select id, now(), 52.5, 13.4, now() from memberships where constellation_id = $1`,
    [circle.id],
  );
  expect(await ask()).toEqual([400, { error: 'no_route' }]);
  // Distances are rounded, 1000.4 to 1000. Walking and driving take the 700 seconds of the
  // service, but running has 400, which is 1000 metres at 2.5 metres a second. The list has just
  // these three, since the request for bikes got no answer.
  routes = [{ distance: 1000.4, duration: 700 }];
  expect(await ask()).toMatchObject({
    asOf: expect.any(String),
    legs: [
      { mode: 'walking', metres: 1000, seconds: 700 },
      { mode: 'driving', metres: 1000, seconds: 700 },
      { mode: 'running', metres: 1000, seconds: 400 },
    ],
  }); // although one of the services hung up
});
