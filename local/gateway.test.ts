/*
 * Runs the gateway on a real server at a free local port and sends it requests over HTTP. One stub
 * service stands behind both prefixes and passes each call to `handle`, which the tests replace to
 * play a service that answers, refuses, fails or stalls. They then compare what the client
 * received with what was logged, since a refusal or a caller's hang-up must leave the log empty
 * while a real failure must not. `handle` and the server are shared, so the tests can't run at the
 * same time.
 */
import { Agent, request } from 'node:http';
import { Readable } from 'node:stream';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { createGateway } from './gateway';
import { Refusal, type Answer, type Call } from './http';
import { makeKeys } from './keys';
import { listen, type Server } from './server';
import type { Ground } from './service';
import { signToken } from './tokens';

const keys = makeKeys();
const log = vi.fn<Ground['log']>();
let server: Server;
/**
 * Only the log is reset between tests: a `handle` stays in place until another is assigned.
 */
let handle: (call: Call) => Promise<Answer>;

beforeAll(async () => {
  server = await listen(0, '127.0.0.1');
  // Holds just the keys, the origin and the log. The cast hides that any other field of `Ground`
  // is undefined here.
  const ground = { ...keys, origin: () => server.url, log } as Partial<Ground> as Ground;
  const service = {
    handle: (call: Call) => handle(call),
    // The gateway's own refusals are 401, so a 403 shows that the service was asked to word this
    // one.
    badToken: (fault: string) => ({ status: 403, body: { fault } }),
    open: ({ path }: Call) => path[0] === 'open',
  };
  const services = { 'rest/v1': service, 'functions/v1': service };
  // Anything outside the two prefixes ends at this 404, which tells it from a service's answer.
  server.open(createGateway(ground, services, async () => ({ status: 404, body: { message: 'no page' } })));
});
afterAll(() => server.close());
beforeEach(() => log.mockReset());

/**
 * The caller's headers are spread last, so an `apikey` among them replaces the anon key. They must
 * be a plain object, as a `Headers` instance spreads to nothing.
 */
const ask = (path: string, init: RequestInit = {}) =>
  fetch(server.url + path, { ...init, headers: { apikey: keys.anonKey, ...init.headers } });

it('tells a service who calls: by the token, else by the key', async () => {
  handle = async ({ caller, path }) => ({ status: 200, body: { role: caller.role, sub: caller.claims.sub, path } });
  const user = signToken({ role: 'authenticated', sub: 'u1' }, keys.secret);
  // `exp` counts seconds from 1970, so 1 is long past.
  const expired = signToken({ role: 'authenticated', exp: 1 }, keys.secret);
  const forged = signToken({ role: 'service_role' }, 'another secret');
  // Each row holds the path, the headers added to the anon key, the status and a part of the body.
  // The expired token gives 403 at one path but counts as `anon` under `open`, and a broken escape
  // gives 400 only where a service is addressed.
  const cases: [string, Record<string, string>, number, object][] = [
    ['/rest/v1/a%20b/%C3%A9', {}, 200, { role: 'anon', path: ['a b', 'é'] }],
    ['/rest/v1/', { Authorization: `Bearer ${user}` }, 200, { role: 'authenticated', sub: 'u1' }],
    ['/rest/v1/', { apikey: keys.serviceKey }, 200, { role: 'service_role' }],
    ['/rest/v1/', { apikey: user }, 401, { message: 'Invalid API key' }],
    ['/rest/v1/', { apikey: forged }, 401, { message: 'Invalid API key' }],
    ['/rest/v1/', { Authorization: `Bearer ${forged}` }, 403, { fault: 'forged' }],
    ['/rest/v1/', { Authorization: `Bearer ${expired}` }, 403, { fault: 'expired' }],
    ['/rest/v1/open', { Authorization: `Bearer ${expired}` }, 200, { role: 'anon' }],
    ['/rest/v1/%E0%A4%A', {}, 400, { message: 'The address is not properly percent-encoded.' }],
    ['/rest/v1/rooms?name=eq.%00', {}, 400, { message: 'The address holds a null character.' }],
    ['/rest/v2/', {}, 404, { message: 'no page' }],
    ['/j/%E0%A4%A', {}, 404, { message: 'no page' }], // asked for, as the app opens for any link
  ];
  for (const [path, headers, status, body] of cases) {
    const answer = await ask(path, { headers });
    // The path stands on both sides so that a failing row names itself.
    expect([path, answer.status, await answer.json()]).toEqual([path, status, expect.objectContaining(body)]);
  }
  expect(await (await fetch(`${server.url}/rest/v1/`)).json()).toMatchObject({
    message: 'No API key found in request',
  });
  expect((await fetch(`${server.url}/rest/v1/open`)).status).toBe(200);
});

it('lets pages of other origins call the services', async () => {
  // Sent without a key, as browsers send a preflight: the gateway must answer before it looks for
  // one, and without calling `handle`.
  const answer = await fetch(`${server.url}/rest/v1/rooms`, {
    method: 'OPTIONS',
    headers: { Origin: 'https://else.where', 'Access-Control-Request-Headers': 'apikey,prefer' },
  });
  expect(answer.status).toBe(204);
  expect(answer.headers.get('access-control-allow-origin')).toBe('*');
  expect(answer.headers.get('access-control-allow-headers')).toBe('apikey,prefer');
  handle = async () => ({ status: 206, headers: { 'Content-Range': '0-1/9' }, body: [1, 2] });
  expect((await ask('/rest/v1/rooms')).headers.get('access-control-expose-headers')).toContain('Content-Range');
  const head = await ask('/rest/v1/rooms', { method: 'HEAD' });
  expect([head.status, head.headers.get('content-range'), await head.text()]).toEqual([206, '0-1/9', '']);
});

it('leaves it to functions whom they let in', async () => {
  // Echoes the method, so finding `OPTIONS` in the header proves that the preflight reached the
  // service instead of being answered by the gateway.
  handle = async ({ method }) => ({ status: 200, headers: { 'Access-Control-Allow-Methods': method } });
  const answer = await fetch(`${server.url}/functions/v1/open`, { method: 'OPTIONS' });
  expect(answer.headers.get('access-control-allow-methods')).toBe('OPTIONS');
  expect(answer.headers.get('access-control-allow-origin')).toBeNull();
});

it('answers for a body that no service can take, and keeps the line', async () => {
  handle = async (call) => ({ status: 200, body: { read: await call.json() } });
  const post = async (body: string) => (await ask('/rest/v1/rooms', { method: 'POST', body })).json();
  expect(await post('{"a": ')).toEqual({ message: 'The body is not valid JSON.' });
  // Nothing was read, so `read` is undefined and JSON leaves it out.
  expect(await post('')).toEqual({});
  // A stream has no length to announce, so the limit can only be noticed by counting: of these 30
  // parts of 1048576 bytes, the eleventh brings the sum to 11534336, past 10485760.
  const unannounced = Readable.from(Array.from({ length: 30 }, () => Buffer.alloc(1 << 20, ' ')));
  const long = await ask('/rest/v1/rooms', {
    method: 'POST',
    body: Readable.toWeb(unannounced) as BodyInit,
    duplex: 'half',
  } as RequestInit);
  expect([long.status, await long.json()]).toEqual([413, { message: 'The body is longer than 10485760 bytes.' }]);

  // A service that gives up on the stream is heard too.
  handle = async ({ stream }) => {
    // Throwing out of `for await` destroys the stream with most of the 5 MiB unread, and the
    // refusal must still reach the client.
    for await (const part of stream) throw new Refusal({ status: 415, body: { size: (part as Buffer).length > 0 } });
    return { status: 200 };
  };
  const refused = await ask('/rest/v1/file', { method: 'POST', body: Buffer.alloc(5 << 20) });
  expect([refused.status, await refused.json()]).toEqual([415, { size: true }]);
  expect(log).not.toHaveBeenCalled();
});

it('reads on after a service has given up on a long body, so that the next request on the line is heard', async () => {
  handle = async ({ method, stream }) => {
    if (method === 'GET') return { status: 200, body: 'heard' };
    // The 8000000 bytes stay below the limit, so it is the service alone that turns them down.
    setTimeout(() => stream.destroy(), 20); // only after the answer has left
    return { status: 413, body: 'too much' };
  };
  // With a single socket the GET has to wait for the POST's connection, where unread bytes of the
  // first body would stand in its way.
  const agent = new Agent({ keepAlive: true, maxSockets: 1 });
  const send = (method: string, body?: Buffer) =>
    new Promise<string>((resolve, reject) => {
      const headers = { apikey: keys.anonKey, ...(body && { 'content-length': body.length }) };
      const sending = request(`${server.url}/rest/v1/x`, { method, agent, headers }, async (answer) => {
        // The answer is read to its end, since the agent gives the socket to the next request only
        // then.
        resolve((await answer.toArray()).join(''));
      });
      sending.on('error', reject).end(body);
    });
  expect(await send('POST', Buffer.alloc(8_000_000))).toBe('too much');
  expect(await send('GET')).toBe('heard');
  agent.destroy();
});

it('keeps the reason of a failure to itself', async () => {
  // The first fails inside the service. The others fail only while the answer is being sent:
  // Node.js refuses a line break in a header, and JSON can't hold a BigInt.
  const failures: (() => Answer)[] = [
    () => {
      throw new Error('secret inner detail');
    },
    () => ({ status: 200, headers: { 'X-Name': 'two\nlines' }, body: 'x' }),
    () => ({ status: 200, body: { big: 1n } }),
  ];
  for (const fail of failures) {
    handle = async () => fail();
    const answer = await ask('/rest/v1/rooms?token=abc');
    expect([answer.status, await answer.json()]).toEqual([500, { message: 'Something went wrong on the server.' }]);
    // The path is logged without its query, which may carry a token.
    expect(log).toHaveBeenLastCalledWith('GET /rest/v1/rooms failed', expect.any(Error));
  }
});

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

// The number is how long the service waits before it reads. The caller hangs up about 20 ms after
// its write, so with 0 the read is already under way and with 50 it starts on a connection that is
// gone.
it.each<[string, number, (call: Call) => Promise<unknown>]>([
  ['while its body is read', 0, (call) => call.json()],
  ['before its body is read', 50, (call) => call.json()],
  ['before its body is read as a stream', 50, (call) => call.stream.toArray()],
])('forgets a caller that hangs up %s', async (_, wait, read) => {
  // The executor runs at once, so `handle` is in place before the request leaves. The error is
  // thrown again so that the gateway meets it too.
  const heard = new Promise((resolve) => {
    handle = async (call) => {
      await pause(wait);
      await read(call).catch((error: Error) => {
        resolve(error);
        throw error;
      });
      return { status: 200 };
    };
  });
  const half = request(`${server.url}/rest/v1/rooms`, { method: 'POST', headers: { apikey: keys.anonKey } });
  // Destroying the request makes it emit an error of its own, which would otherwise be uncaught.
  half.on('error', () => {});
  half.write('{"half":', () => setTimeout(() => half.destroy(), 20));
  expect(await heard).toBeInstanceOf(Refusal);
  // Leaves the gateway time to deal with the rethrown error, as a log entry could come after
  // `heard` resolves.
  await pause(20);
  expect(log).not.toHaveBeenCalled();
});

it('cuts off an answer that breaks in the middle, and says so only when that is no fault of the caller', async () => {
  handle = async () => {
    // By the time this throws, status 200 has been sent and can't become a 500, so closing the
    // connection is the only way to show that the answer is incomplete.
    const parts = async function* () {
      yield 'half';
      throw new Error('the disk is gone');
    };
    return { status: 200, body: Readable.from(parts()) };
  };
  await expect(ask('/rest/v1/file').then((answer) => answer.text())).rejects.toThrow('terminated');
  expect(log).toHaveBeenCalledExactlyOnceWith('GET /rest/v1/file failed', expect.any(Error));

  // Makes another 65536 bytes whenever it is read, so it can end only by being destroyed.
  const endless = new Readable({ read: () => void endless.push(Buffer.alloc(1 << 16)) });
  handle = async () => ({ status: 200, body: endless });
  await (await ask('/rest/v1/file')).body?.cancel();
  // The server learns of the cancelled download a little later, hence the polling.
  await expect.poll(() => endless.destroyed).toBe(true);
  // Still the one entry from the broken answer above: the caller's leaving added none.
  expect(log).toHaveBeenCalledOnce();
});
