import type { RealtimeClient } from '@supabase/supabase-js';
import { dropStaleJoins } from './privateMembers';

/** Closes and opens the one socket under all channels. Neither throws: the next resume or join tries again. */
export function realtimeSocket(realtime: RealtimeClient) {
  let closed: Promise<void> = Promise.resolve();
  let isWanted = true;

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
  };
}
