import type { RealtimeClient } from '@supabase/supabase-js';

/** Closes and opens the one socket under all channels. Neither throws: the next resume or join tries again. */
export function realtimeSocket(realtime: RealtimeClient) {
  let closed: Promise<void> = Promise.resolve();
  let isWanted = true;

  // Without network every try to join waits to be sent, and all would go out at once when it is back. A channel asks
  // anew on each connection, so what an ended one leaves behind is void.
  realtime.stateChangeCallbacks.close.push(['stale', () => void (realtime.sendBuffer.length = 0)]);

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
