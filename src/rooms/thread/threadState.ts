import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import type { PickedAttachment } from '../picking/pickedAttachment';
import type { RoomReceipt } from '../receipt';
import type { RoomPerson } from '../room';

/** One open chat, as its screens read it. */
export type ThreadState = {
  /** In order, without those that have expired or that the user cleared. */
  messages: readonly Message[];
  /** Also those who have gone since the chat was opened: their messages keep their names. */
  people: (RoomPerson & { hasGone?: boolean })[];
  loading: boolean;
  /** A sentence, while nothing can be shown. */
  error: string | null;
  hasOlder: boolean;
  loadingOlder: boolean;
  receipts: RoomReceipt[];
  /** Null while it isn't known. */
  online: boolean | null;
  /** The backend's first page is in. */
  served: boolean;
  /** What hasn't reached the backend yet. */
  outbox: readonly ChatOutboxItem[];
  /** False when there was nothing to queue. */
  send(text: string, replyTo?: string): boolean;
  sendPhoto(uri: string): Promise<boolean>;
  sendVoice(uri: string, seconds?: number, peaks?: number[]): Promise<boolean>;
  sendAttachments(picked: readonly PickedAttachment[]): Promise<boolean>;
  retry(localId: string): void;
  discard(localId: string): void;
  loadOlder(): Promise<void>;
  /** Fails when the backend refuses. */
  eraseForEveryone(messageId: string): Promise<void>;
};
