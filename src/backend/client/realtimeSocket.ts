import type { RealtimeClient } from '@supabase/supabase-js';
import { dropStaleJoins } from './privateMembers';

/** Longer than a good connection takes to answer. */
const CHECK_MS = 2_000;

/** Closes and opens the one socket under all channels. Neither throws: the next resume or join tries again. */
export function realtimeSocket(realtime: RealtimeClient) {
  let closed: Promise<void> = Promise.resolve();
  let isWanted = true;
  let isChecking = false;

  dropStaleJoins(realtime);

  async function close() {
    await realtime.disconnect().catch(() => {});
    if (realtime.isConnected()) return;
    // Out of reach nobody answers the closing. The library then takes its channels for joined, and would leave them
    // deaf on the next socket.
    for (const channel of realtime.getChannels()) {
      if (channel.state === 'joined') channel.state = 'errored';
    }
  }

  async function open() {
    await closed; // a closing socket can't be opened
    if (realtime.getChannels().length === 0) return;
    await realtime.setAuth().catch(() => {});
    if (!isWanted) return;
    if (realtime.isConnected()) await realtime.sendHeartbeat();
    else realtime.connect();
  }

  return {
    disconnect() {
      isWanted = false;
      closed = close();
    },
    reconnect() {
      isWanted = true;
      open().catch(() => {});
    },
    /**
     * When a phone changes its network, the old connection dies without a word. The second heartbeat finds the first
     * one unanswered, and connects anew.
     */
    check() {
      if (!isWanted || isChecking) return;
      isChecking = true;
      realtime.sendHeartbeat().catch(() => {});
      setTimeout(() => {
        isChecking = false;
        if (isWanted) realtime.sendHeartbeat().catch(() => {});
      }, CHECK_MS);
    },
  };
}
