import { outboxOf } from './outboxes';
import { createThread } from './thread';
import { threadCalls } from './threadCalls';

/** A room's messages and what waits to be sent there, each of which tells the other what has arrived. */
export function openChat(roomId: string) {
  const thread = createThread(roomId, threadCalls);
  const outbox = outboxOf(roomId);
  return {
    roomId,
    thread,
    outbox,
    start(): () => void {
      const settle = () => outbox.settle(thread.has);
      const releases = [
        outbox.onSent(thread.addSent),
        thread.state.subscribe(settle),
        outbox.items.subscribe(settle),
        outbox.open(),
        thread.start(),
      ];
      return () => releases.forEach((release) => release());
    },
  };
}
