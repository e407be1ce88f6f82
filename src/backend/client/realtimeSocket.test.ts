import { RealtimeClient } from '@supabase/supabase-js';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { realtimeSocket } from './realtimeSocket';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Frame = [joinRef: string, ref: string, topic: string, event: string, payload: unknown];

/** A network on which every join succeeds, and which can fall silent: then nobody answers, not even a closing. */
function network() {
  const line = { isSilent: false, joins: [] as string[], sockets: [] as Socket[] };
  class Socket {
    readyState = 0;
    onopen = () => {};
    onclose: ((event: unknown) => void) | null = null;
    onmessage: ((event: unknown) => void) | null = null;
    constructor() {
      line.sockets.push(this);
      setTimeout(() => {
        this.readyState = 1;
        this.onopen();
      });
    }
    send(text: string) {
      const [joinRef, ref, topic, event]: Frame = JSON.parse(text);
      if (line.isSilent) return;
      if (event === 'phx_join') line.joins.push(topic);
      const answer = [joinRef, ref, topic, 'phx_reply', { status: 'ok', response: {} }];
      setTimeout(() => this.onmessage?.({ data: JSON.stringify(answer) }));
    }
    close() {
      this.readyState = 2;
      if (line.isSilent) return;
      this.readyState = 3;
      this.onclose?.({ code: 1000 });
    }
  }
  const realtime = new RealtimeClient('ws://backend.invalid/realtime/v1', {
    params: { apikey: 'key' },
    transport: Socket as never,
  });
  return { line, realtime, socket: realtimeSocket(realtime) };
}

it.each([
  ['a closing that is answered', false, 60_000],
  ['a closing that nobody answers', true, 60_000],
  ['a return before the closing is over', true, 100],
])('lets a channel hear again after %s', async (_, isSilent, awayFor) => {
  const { line, realtime, socket } = network();
  const channel = realtime.channel('room').subscribe();
  await vi.advanceTimersByTimeAsync(10);
  expect(channel.state).toBe('joined');

  line.isSilent = isSilent;
  socket.disconnect();
  await vi.advanceTimersByTimeAsync(awayFor);
  line.isSilent = false;
  socket.reconnect();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(realtime.isConnected()).toBe(true);
  expect(channel.state).toBe('joined');
  expect(line.joins).toEqual(['realtime:room', 'realtime:room']);
});

it('opens no socket for nobody, and none when the app has left again meanwhile', async () => {
  const { line, realtime, socket } = network();
  socket.reconnect();
  await vi.advanceTimersByTimeAsync(10);
  expect(line.sockets).toHaveLength(0);

  realtime.channel('room');
  socket.reconnect();
  socket.disconnect();
  await vi.advanceTimersByTimeAsync(10);
  expect(line.sockets).toHaveLength(0);
});

it('finds out when the connection has died, and leaves one that works alone', async () => {
  const { line, realtime, socket } = network();
  const channel = realtime.channel('room').subscribe();
  await vi.advanceTimersByTimeAsync(10);
  for (const _ of [1, 2, 3]) socket.check();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(line.sockets).toHaveLength(1);

  line.isSilent = true;
  socket.check();
  await vi.advanceTimersByTimeAsync(2_000);
  line.isSilent = false; // as a new connection over another network would be
  await vi.advanceTimersByTimeAsync(5_000);
  expect(line.sockets).toHaveLength(2);
  expect(channel.state).toBe('joined');
});
