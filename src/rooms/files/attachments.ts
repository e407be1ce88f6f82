import type { Message, MessageFile } from '@/backend/models/message';

const missing = () => Promise.reject(new Error('Attachments can not be sent yet.'));

export type PreparedVideo = { uri: string; thumbUri: string; durationMs: number };
export type AttachmentRow = { id: string; constellationId: string; senderMemberId: string; path: string } & (
  | { kind: 'video'; durationMs?: number | null; thumbPath?: string | null }
  | { kind: 'file'; file: MessageFile }
);

/** Compresses a picked video until it may be sent. Throws `AttachRefused` when that can't be. */
export const prepareChatVideo: (uri: string, onProgress?: (fraction: number) => void) => Promise<PreparedVideo> =
  missing;
/** Throws `AttachRefused` unless the document may be sent. */
export const assertDocumentSendable: (uri: string, size: number) => Promise<void> = missing;
export const uploadWithProgress: (
  path: string,
  uri: string,
  contentType: string,
  onProgress?: (fraction: number) => void,
) => Promise<void> = missing;
export const insertAttachmentRow: (row: AttachmentRow) => Promise<Message> = missing;
/** In bytes; null when there is no such file, or its size can't be told. */
export const sizeOnDisk = async (_uri: string): Promise<number | null> => null;
