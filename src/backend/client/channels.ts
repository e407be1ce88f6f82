import type { RealtimeChannel } from '@supabase/supabase-js';
import type { Json } from '@/backend/models/rows';
import { inboxTopic } from '@/backend/realtime/topics';
import { ask } from './ask';
import { isChannelFailure } from './retry';
import { supabase } from './supabase';

export const JOIN_TIMEOUT_MS = 10_000;

export class ChannelClosed extends Error {
  override name = 'ChannelClosed';
  constructor(topic: string) {
    super(`${topic} was closed before it was joined.`);
  }
}

/**
 * A new channel for broadcasts among members, not yet joined. It doesn't hear its own. Wait until an older channel of the
 * same topic is removed: the client holds one a topic, and would give that one back.
 */
export function privateChannel(topic: string): RealtimeChannel {
  return supabase.channel(topic, { config: { private: true, broadcast: { self: false } } });
}

/** The channel on which one member hears what others relay to a topic. */
export function inboxChannel(topic: string, userId: string): RealtimeChannel {
  return privateChannel(inboxTopic(topic, userId));
}

/** Settles once the join was asked for; how it went, and what becomes of the channel later, `onStatus` is told. */
export async function joinPrivate(
  channel: RealtimeChannel,
  onStatus?: (status: string, error?: Error) => void,
): Promise<void> {
  await supabase.realtime.setAuth().catch(() => {});
  if (!supabase.getChannels().includes(channel)) throw new ChannelClosed(channel.topic);
  channel.subscribe(onStatus);
}

type JoinOptions = { timeoutMs?: number; onStatus?: (status: string) => void };

/** Settles when the channel has joined or failed to. After a failure the caller removes the channel. */
export function joinPrivateReady(
  channel: RealtimeChannel,
  { timeoutMs = JOIN_TIMEOUT_MS, onStatus }: JoinOptions = {},
): Promise<void> {
  return new Promise<void>((resolve, reject) => {
    const deadline = setTimeout(() => reject(new Error('channel_join_timeout')), timeoutMs);
    const settle = (run: () => void) => {
      clearTimeout(deadline);
      run();
    };
    joinPrivate(channel, (status) => {
      onStatus?.(status);
      if (status === 'SUBSCRIBED') settle(resolve);
      else if (isChannelFailure(status)) settle(() => reject(new Error(`channel_${status.toLowerCase()}`)));
    }).catch((error: unknown) => settle(() => reject(error instanceof Error ? error : new Error(String(error)))));
  });
}

/** Sends a signal to the other members of a topic through the backend, and answers how many it reached. */
export async function relay(topic: string, event: string, payload: unknown): Promise<number> {
  return (await ask(supabase.rpc('relay_signal', { p_topic: topic, p_event: event, p_payload: payload as Json }))) ?? 0;
}
