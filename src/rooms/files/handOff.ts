import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import type { UploadPart } from '@/backend/models/uploadPart';

const absent = () => Promise.reject(new Error('Background uploads are not in this build.'));

export type HandOffHandlers = { onProgress?: (fraction: number) => void; onParts: (parts: UploadPart[]) => void };
export type HandOffResult = { result: 'sent' } | { result: 'waiting' | 'stuck'; entry: ChatOutboxItem };

export const canSendInBackground = (_item: ChatOutboxItem): boolean => false;
/** Uploads an item's files through the phone's own service, then inserts its message. */
export const sendHandedOff: (
  roomId: string,
  memberId: string,
  item: ChatOutboxItem,
  handlers: HandOffHandlers,
) => Promise<Message> = absent;
/** Takes an upload that outlived its screen one step further. */
export const finishHandedOff: (roomId: string, memberId: string, item: ChatOutboxItem) => Promise<HandOffResult> =
  absent;
