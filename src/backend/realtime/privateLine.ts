import type { RealtimeChannel } from '@supabase/supabase-js';
import { joinPrivateReady, privateChannel } from '@/backend/client/channels';
import { report } from '@/backend/client/report';
import { isChannelFailure } from '@/backend/client/retry';
import { realtimePaused, supabase } from '@/backend/client/supabase';
import { createReopening } from './reopening';

export type LineStatus = 'joining' | 'joined' | 'retrying' | 'closed';

/** One listener's hold on a private broadcast line that others may share. */
export type PrivateLine = {
  /** Dropped without notice while the line is not joined. */
  send(event: string, payload: Record<string, unknown>): void;
  status(): LineStatus;
  close(): void;
};

type Listener = {
  event: string;
  handler: (payload: unknown) => void;
  onStatus: ((status: LineStatus) => void) | undefined;
};

const lines = new Map<string, ReturnType<typeof createLine>>();

/**
 * Hears one event of a private channel, which all listeners of its topic share. The line opens anew by itself when it
 * fails; `onStatus` hears how it stands, at once and at every change. The last listener to close takes the channel away.
 */
export function privateLine(
  topic: string,
  event: string,
  handler: (payload: unknown) => void,
  onStatus?: (status: LineStatus) => void,
): PrivateLine {
  const shared = lines.get(topic);
  const line = shared ?? createLine(topic);
  lines.set(topic, line);
  const listener = { event, handler, onStatus };
  line.listeners.add(listener);
  onStatus?.(line.status());
  if (!shared) void line.open();

  const isOpen = () => line.listeners.has(listener);
  return {
    send(name, payload) {
      if (isOpen()) line.send(name, payload);
    },
    status: () => (isOpen() ? line.status() : 'closed'),
    close() {
      if (!line.listeners.delete(listener) || line.listeners.size > 0) return;
      lines.delete(topic);
      line.end();
    },
  };
}

function createLine(topic: string) {
  const listeners = new Set<Listener>();
  let status: LineStatus = 'joining';
  let channel: RealtimeChannel | null = null;
  let turn = 0; // moves on whenever what was begun for the channel so far no longer counts
  const reopening = createReopening(
    () => void open(),
    // A pause leaves channels that say they have joined and hear nothing.
    (wasDisconnected) => wasDisconnected || status === 'retrying',
  );

  function become(next: LineStatus) {
    if (next === status) return;
    status = next;
    for (const tell of new Set([...listeners].map(({ onStatus }) => onStatus))) tell?.(next);
  }

  function hear(message: { event: string; payload?: unknown }) {
    const heard = [...listeners].filter(({ event }) => event === message.event);
    for (const handler of new Set(heard.map((listener) => listener.handler))) handler(message.payload);
  }

  /** Lets go of the channel, and of whatever is under way for it. */
  function drop() {
    turn++;
    channel = null;
    const left = supabase.getChannels().find((held) => held.topic === `realtime:${topic}`);
    return left && supabase.removeChannel(left).catch(() => {});
  }

  async function open() {
    const dropped = drop();
    if (realtimePaused()) return become('retrying');
    const mine = turn;
    await dropped;
    if (mine !== turn) return;
    const joining = privateChannel(topic).on('broadcast', { event: '*' }, hear);
    channel = joining;
    become('joining');
    try {
      await joinPrivateReady(joining, {
        onStatus(reported) {
          if (mine === turn && status === 'joined' && isChannelFailure(reported)) fail();
        },
      });
    } catch (error) {
      if (mine !== turn) return;
      report(error, `line.join ${topic.split(':')[0]}`);
      return fail();
    }
    if (mine !== turn) return;
    reopening.joined();
    become('joined');
  }

  function fail() {
    void drop();
    reopening.failed();
    become('retrying');
  }

  return {
    listeners,
    status: () => status,
    open,
    send(event: string, payload: Record<string, unknown>) {
      if (status === 'joined') void channel?.send({ type: 'broadcast', event, payload });
    },
    end() {
      reopening.stop();
      void drop();
    },
  };
}
