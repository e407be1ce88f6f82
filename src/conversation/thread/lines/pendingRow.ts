/*
 * Turns an outbox item into a thread row: whatever `pendingAttachmentMsg` answers goes first, then
 * the item's kind picks a photo, a voice line or, failing those, a sent bubble, each with the
 * item's state as `pending`.
 */
import { type ChatOutboxItem, kindOf } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import { clockOf } from '@/backend/models/time';
import { voiceLength } from '@/expressions/voice/voiceLength';
import type { RoomPerson } from '@/rooms/room';
import { pendingAttachmentMsg } from '../../attach/attachmentLines';
import type { ThreadRow } from '../threadRow';
import { quoteOf } from './messageRow';

/** The line of something that hasn't reached the backend. */
export function pendingRow(
  item: ChatOutboxItem,
  quoted: Message | undefined,
  people: readonly RoomPerson[],
): ThreadRow {
  const { body, state: pending, uri = null, peaks = null } = item;
  const meta = clockOf(item.at);
  const attachment = pendingAttachmentMsg(item, meta);
  if (attachment) return attachment;
  switch (kindOf(item)) {
    case 'photo':
      return { kind: 'photo', uri, meta, pending };
    case 'voice': {
      // A voice item carries its length in `body` as text, so it becomes a number before it is
      // formatted.
      const length = voiceLength(Number(body));
      return { kind: 'voice', who: '', tone: 'neutral', length, peaks, meta, self: true, uri, pending };
    }
    default:
      // Without a quoted message the `quote` key is left out, not set to undefined.
      return { kind: 'sent', body, meta, pending, ...(quoted && { quote: quoteOf(quoted, people) }) };
  }
}
