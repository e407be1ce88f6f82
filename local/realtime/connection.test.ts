/*
 * Tries the realtime socket from the outside, through whole client libraries and through raw
 * sockets that write frames by hand. The tests share one kit, and with it a clock that `kit.pass`
 * moves forward, so tokens and silence run out without waiting for real minutes. Raw clients
 * choose their own refs and find an answer by event and ref. What the server says unasked, such as
 * closings, is awaited as a status or a socket event.
 */
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { joined, soon, startRealtime, type RealtimeKit } from './kit';

let kit: RealtimeKit;
const [ana, ben] = [randomUUID(), randomUUID()];

beforeAll(async () => {
  // `||` binds tighter than `like`, so the pattern is `%@` followed by the person's id: Ana may
  // read `first@` plus her own id, and Ben may not.
  kit = await startRealtime(`
    create policy inbox on realtime.messages for select to authenticated using (realtime.topic() like '%@' || auth.uid())`);
});
afterAll(() => kit.close());

/** A client that says whatever the test wants. */
async function raw(query = `apikey=${kit.anonKey}&vsn=2.0.0`) {
  const socket = new WebSocket(`${kit.url.replace('http', 'ws')}/realtime/v1/websocket?${query}`);
  const heard: [joinRef: string | null, ref: string | null, topic: string, event: string, payload: unknown][] = [];
  // Attached before the socket opens, so that no early frame is missed.
  socket.on('message', (data) => heard.push(JSON.parse(String(data))));
  // `once` rejects when the socket emits an error, which is how a refused handshake reaches the
  // test.
  await once(socket, 'open');
  const say = (...frame: unknown[]) => socket.send(JSON.stringify(frame));
  // Looks through everything heard so far, so an answer that came before the call still counts. A
  // ref must therefore be used once per socket and event.
  const hear = (event: string, ref: string) =>
    soon(() => {
      const found = heard.find((frame) => frame[3] === event && frame[1] === ref);
      if (!found) throw new Error(`no ${event} ${ref} in ${JSON.stringify(heard)}`);
      return found;
    });
  return { socket, heard, say, hear };
}

it('closes channels whose token has run out, unless it was renewed', async () => {
  let token = kit.tokenFor(ana, 40);
  const phone = await kit.phone(() => token);
  const statuses: Record<string, string[]> = { first: [], second: [] };
  const messages: string[] = [];
  const open = (name: string) =>
    new Promise((resolve) => {
      const channel = phone.channel(`${name}@${ana}`, { config: { private: true } });
      channel
        .on('system', {}, ({ message }) => messages.push(message))
        .subscribe((status) => {
          statuses[name]?.push(status);
          resolve(status);
        });
    });
  await open('first');
  // Both channels then stand on the token of 120 seconds. After 50 have passed, the one of 40
  // would have run out.
  token = kit.tokenFor(ana, 120);
  await phone.realtime.setAuth();
  await open('second'); // messages are answered in order, so the renewal has arrived
  kit.pass(50);
  // That nothing happens can't be awaited as an event, so real time has to pass before looking.
  await new Promise((resolve) => setTimeout(resolve, 1_200));
  expect(statuses).toEqual({ first: ['SUBSCRIBED'], second: ['SUBSCRIBED'] });
  // Both topics end in Ana's id, so the policy refuses Ben, and the renewal closes the channels
  // instead of handing them over.
  token = kit.tokenFor(ben); // somebody else signed in
  await phone.realtime.setAuth();
  await soon(() => expect(statuses).toEqual({ first: ['SUBSCRIBED', 'CLOSED'], second: ['SUBSCRIBED', 'CLOSED'] }));
  expect(messages[0]).toContain('You do not have permissions');

  // A fixed token this time, with no renewal: 40 seconds are over after 50, on a public channel
  // too.
  const other = await kit.phone(kit.tokenFor(ben, 40));
  const feed = await joined(other.channel('feed'));
  kit.pass(50);
  await soon(() => expect(feed.state).toBe('closed'));
  await expect(joined(other.channel('again'))).rejects.toThrow('CHANNEL_ERROR: InvalidJWTToken: Token has expired');
});

it('answers joining, joining again and leaving in the order of the messages', async () => {
  const { heard, say, hear } = await raw();
  say(null, '0', 'phoenix', 'heartbeat', {});
  say('1', '1', 'realtime:a', 'phx_join', { config: { private: false } });
  say('2', '2', 'realtime:a', 'phx_join', {});
  say('1', '3', 'realtime:a', 'phx_leave', {}); // of the first joining; the second stands
  say('2', '4', 'realtime:a', 'presence', { type: 'presence', event: 'track', payload: {} });
  say('2', '5', 'realtime:a', 'phx_leave', {});
  say('2', '6', 'realtime:a', 'presence', {});
  // Messages are answered one at a time, so once the last has its reply, all earlier answers are
  // there.
  await hear('phx_reply', '6');
  expect(
    heard.map(([joinRef, ref, , event, payload]) => [joinRef, ref, event, (payload as { status?: string }).status]),
  ).toEqual([
    [null, '0', 'phx_reply', 'ok'],
    ['1', '1', 'phx_reply', 'ok'],
    ['1', '1', 'phx_close', undefined],
    ['2', '2', 'phx_reply', 'ok'],
    ['1', '3', 'phx_reply', 'ok'],
    ['2', '4', 'phx_reply', 'error'],
    ['2', '5', 'phx_reply', 'ok'],
    ['2', '2', 'phx_close', undefined],
    ['2', '6', 'phx_reply', 'error'],
  ]);
});

it('answers what it does not understand with an error, or hangs up', async () => {
  const { socket, say, hear, heard } = await raw();
  const strange: [topic: string, event: string, payload: unknown][] = [
    ['realtime:', 'phx_join', {}],
    ['other:a', 'phx_join', {}],
    ['realtime:b', 'phx_join', { access_token: 'x.y.z' }],
    ['realtime:b\0', 'phx_join', { config: { private: true } }],
    ['realtime:a', 'nonsense', null],
    ['realtime:a', 'broadcast', { event: 5 }],
    ['realtime:nowhere', 'broadcast', { event: 'x' }],
  ];
  // Settings of the wrong kind don't prevent the joining: 7 counts as no settings, `'no'` isn't
  // `true` and so means public, and `null` and `'x'` each become a wish for any change.
  say('1', 'a', 'realtime:a', 'phx_join', { config: { broadcast: 7, postgres_changes: [null, 'x'], private: 'no' } });
  await hear('phx_reply', 'a');
  for (const [n, frame] of strange.entries()) {
    say('1', String(n), ...frame);
    expect((await hear('phx_reply', String(n)))[4]).toMatchObject({
      status: 'error',
      response: { reason: expect.any(String) },
    });
  }
  // The joining brings a reply and a system message, and each of the seven strange frames one
  // reply: 9 frames, below the bound of 11.
  expect(heard.length).toBeLessThan(strange.length + 4);
  expect(socket.readyState).toBe(socket.OPEN);
  socket.close();

  // The third buffer announces five texts of 9 bytes after its 7 of header, so 52 in all, but
  // holds 8. The fourth has sound lengths, yet its content is a lone `{`.
  const broken = [
    '',
    '{',
    '[]',
    'null',
    '[1,2,3,4]',
    Buffer.from([]),
    Buffer.from([9]),
    Buffer.from([3, 9, 9, 9, 9, 9, 1, 65]),
    Buffer.from([3, 0, 0, 1, 1, 0, 1, 65, 65, 123]),
    'x'.repeat(4 * 1024 * 1024),
  ];
  // A broken frame costs the client its socket, so each one needs a new client.
  for (const frame of broken) {
    const client = await raw();
    client.socket.send(frame);
    const [code] = await once(client.socket, 'close');
    expect([1007, 1009]).toContain(code);
  }
  for (const query of ['vsn=2.0.0', 'apikey=x.y.z&vsn=2.0.0', `apikey=${kit.anonKey}&vsn=1.0.0`]) {
    await expect(raw(query)).rejects.toThrow(/Unexpected server response: 40/);
  }
  // Mistakes of a client are answered, not logged as failures of the server.
  expect(kit.complaints).toEqual([]);
});

it('gives up on clients that never read or have vanished', async () => {
  const [sender, deaf, silent] = [await raw(), await raw(), await raw()];
  for (const { say, hear } of [sender, deaf]) {
    say('1', '1', 'realtime:flood', 'phx_join', { config: { broadcast: { ack: true } } });
    await hear('phx_reply', '1');
  }
  deaf.socket.pause();
  const payload = { event: 'x', payload: 'x'.repeat(2 * 1024 * 1024) };
  // Sixteen broadcasts of 2 MiB make 32 MiB, twice what may wait for one client, which leaves room
  // for what the network itself buffers.
  for (let n = 2; n < 18; n++) {
    sender.say('1', String(n), 'realtime:flood', 'broadcast', payload);
    // The receipt is sent after the delivery, so each broadcast has been handed out before the
    // next one starts.
    await sender.hear('phx_reply', String(n));
  }
  // A paused socket doesn't notice its end. The code 1006 means that it ended without a closing
  // frame.
  deaf.socket.resume();
  expect((await once(deaf.socket, 'close'))[0]).toBe(1006);
  kit.pass(61);
  expect((await once(silent.socket, 'close'))[0]).toBe(1006);
});
