/*
 * Joins the backend's channels, the relays and the shared gate into the one `CallRoad` that calls
 * use.
 */
import { inboxChannel, joinPrivate, relay } from '@/backend/client/channels';
import { checkRealtime, supabase } from '@/backend/client/supabase';
import type { RealtimeChannel } from '@supabase/supabase-js';
import { type CallRoad, callTopic, type Inbox } from './callRoad';
import { iceServers, prefetchRelays } from './iceServers';
import { RemovalGate } from './removalGate';
import { createSaying } from './saying';

const removable = (channel: RealtimeChannel): Pick<Inbox, 'remove'> => ({
  remove: () => supabase.removeChannel(channel),
});

/** The way between this phone and others, over the backend. */
export const appRoad: CallRoad = {
  ...createSaying(relay),
  // The listener is attached before the inbox is handed out, and so before `join` can be called:
  // no signal that follows the join finds nobody listening.
  openInbox(callKey, userId, hear) {
    const channel = inboxChannel(callTopic(callKey), userId);
    channel.on('broadcast', { event: 'signal' }, ({ payload }) => hear(payload));
    return { ...removable(channel), join: (onStatus) => joinPrivate(channel, onStatus) };
  },
  leftInbox(name) {
    // The client keeps its topics with `realtime:` in front, so the bare name would match none.
    const left = supabase.getChannels().find(({ topic }) => topic === `realtime:${name}`);
    return left && removable(left);
  },
  gate: new RemovalGate(),
  prefetchRelays,
  iceServers,
  checkRealtime,
};
