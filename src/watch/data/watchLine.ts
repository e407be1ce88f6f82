import { relay } from '@/backend/client/channels';
import { report } from '@/backend/client/report';
import { type LineStatus, type PrivateLine, privateLine } from '@/backend/realtime/privateLine';
import { inboxTopic, watchTopic } from '@/backend/realtime/topics';
import type { WatchEvent } from '../watch';
import { isControlRefusal } from '../rules/control';
import { asWatchEvent } from '../watchEvent';

type WatchLine = Pick<PrivateLine, 'status' | 'close'> & {
  /** Goes out at once, whether or not the line has joined. */
  send(event: WatchEvent): void;
};

/**
 * What the members of a room that watches together tell one another. Whoever listens also hears what the user says on
 * another phone of theirs.
 */
export function watchLine(
  roomId: string,
  me: string,
  onEvent: (event: WatchEvent) => void,
  onStatus?: (status: LineStatus) => void,
  onRefused?: (error: unknown) => void,
): WatchLine {
  const topic = watchTopic(roomId);
  const hear = (payload: unknown) => {
    const event = asWatchEvent(payload);
    if (event) onEvent(event);
  };
  const { status, close } = privateLine(inboxTopic(topic, me), 'watch', hear, onStatus);
  return {
    status,
    close,
    send(event) {
      relay(topic, 'watch', event).catch((error: unknown) => {
        if (onRefused && isControlRefusal(error)) onRefused(error);
        else report(error, 'watch.send');
      });
    },
  };
}
