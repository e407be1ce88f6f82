import { report } from '@/backend/client/report';
import { inboxTopic } from '@/backend/realtime/topics';
import { createStore } from '@/store';
import { type Typers, typersCleared, typersHeard, typersLive, TYPING_IDLE, typingStep } from './typers';
import { asTypingWire, type TypingWire } from './typingWire';

const EVENT = 'typing';

type Calls = {
  relay(topic: string, event: string, payload: unknown): Promise<unknown>;
  privateLine(topic: string, event: string, handler: (payload: unknown) => void): { close(): void };
};

/** Who is typing in a room, and telling the others when the user is. */
export function createTyping({ relay, privateLine }: Calls) {
  const typing = createStore<readonly string[]>([]);
  let typers: Typers = new Map();
  let expiry: ReturnType<typeof setTimeout> | undefined;
  let own = TYPING_IDLE;
  let send: ((kind: TypingWire['kind']) => void) | null = null; // while somebody listens

  function put(next: Typers) {
    const now = Date.now();
    typers = typersLive(next, now);
    clearTimeout(expiry);
    if (typers.size > 0) expiry = setTimeout(() => put(typers), Math.min(...typers.values()) - now + 20);
    const ids = [...typers.keys()];
    if (ids.join() !== typing.get().join()) typing.set(ids);
  }

  return {
    /** The ids of those who are typing, in the order in which they began. */
    typing,
    /** Takes the whole text after each change. */
    typed(text: string, isDark: boolean) {
      if (!send) return;
      const step = typingStep(own, text, Date.now(), isDark);
      own = step.own;
      if (step.send) send(step.send);
    },
    /** That person's message is here, so they are no longer writing it. */
    heardFrom: (userId: string) => put(typersCleared(typers, userId)),
    /** Hears who types in the room, and lets the user's typing be told there, until released. */
    listen(roomId: string, me: string): () => void {
      const topic = `typing:${roomId}`;
      let hasFailed = false;
      send = (kind) => {
        if (hasFailed) return;
        relay(topic, EVENT, { kind }).catch((error: unknown) => {
          if (!hasFailed) report(error, 'typing.send');
          hasFailed = true; // the next signals would fail as well, many a minute
        });
      };
      const line = privateLine(inboxTopic(topic, me), EVENT, (payload) => {
        const wire = asTypingWire(payload);
        if (wire) put(typersHeard(typers, wire, me, Date.now()));
      });
      return () => {
        line.close();
        if (own.typing) send?.('stopped');
        send = null;
        own = TYPING_IDLE;
        put(new Map());
      };
    },
  };
}
