import { relay } from '@/backend/client/channels';
import { report } from '@/backend/client/report';
import type { RingWire } from '@/backend/models/ring';
import { type LineStatus, privateLine } from '@/backend/realtime/privateLine';
import { inboxTopic } from '@/backend/realtime/topics';
import { asRingWire } from './ringWire';

export type RingLine = {
  /** Tells the room, and answers how many it reached. It doesn't wait for the line, which only hears. */
  send(message: RingWire): Promise<number>;
  status(): LineStatus;
  close(): void;
};

const ringTopic = (roomId: string) => `ring:${roomId}`;

/** Rejects, for whoever counts failures, after it has reported them. */
export async function sendRing(roomId: string, message: RingWire): Promise<number> {
  try {
    return await relay(ringTopic(roomId), 'ring', message);
  } catch (error) {
    report(error, 'ring.send');
    throw error;
  }
}

/** Hears who calls in a room, and what becomes of it. Also what the user's own phones and blocked people say. */
export function ringLine(roomId: string, userId: string, onMessage: (message: RingWire) => void): RingLine {
  const hear = (payload: unknown) => {
    const message = asRingWire(payload);
    if (message) onMessage(message);
  };
  const line = privateLine(inboxTopic(ringTopic(roomId), userId), 'ring', hear);
  return { send: (message) => sendRing(roomId, message), status: line.status, close: line.close };
}
