/*
 * Turns what the user writes, records or picks into outbox items and passes each to the caller's
 * `add`. Text is added at once, but photos, voice notes and documents only after their file was
 * copied. A video is added with the picked uri and marked as not prepared, which leaves its
 * copying to the send.
 */
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import type { PickedAttachment } from '../picking/pickedAttachment';
import { uuid } from '@/platform/kept/random';
import { keepFile } from '../files/outboxFiles';
import { extensionFor } from './sending';

type Add = (item: ChatOutboxItem) => void;
type Fields = Partial<ChatOutboxItem> & Pick<ChatOutboxItem, 'kind'>;

const newItem = (fields: Fields, localId = uuid()): ChatOutboxItem => ({
  localId,
  body: '',
  at: new Date().toISOString(),
  state: 'sending',
  ...fields,
});

/** False when there was nothing to say. */
export function queueText(add: Add, text: string, replyTo?: string): boolean {
  const body = text.trim();
  if (body) add(newItem({ kind: 'text', body, ...(replyTo && { replyTo }) }));
  return body !== '';
}

/** Keeps a copy of the file first: the one that was given may be gone before it is sent. */
async function queueFile(
  add: Add,
  kind: 'photo' | 'voice' | 'file',
  uri: string,
  fields: Partial<ChatOutboxItem> = {},
) {
  // Made before the copy, so that the kept file and the item bear the same id.
  const localId = uuid();
  const kept = await keepFile(uri, localId, extensionFor(kind, { uri, name: fields.name }));
  add(newItem({ ...fields, kind, uri: kept }, localId));
}

export const queuePhoto = (add: Add, uri: string, fields?: Partial<ChatOutboxItem>) =>
  queueFile(add, 'photo', uri, fields);

/**
 * The body carries the length in whole seconds, at least 1: 0.3 becomes "1" and 2.5 becomes "3".
 */
export const queueVoice = (add: Add, uri: string, seconds = 1, peaks: number[] = []) =>
  queueFile(add, 'voice', uri, {
    body: String(Math.max(1, Math.round(seconds))),
    ...(peaks.length > 0 && { peaks }),
  });

export async function queueAttachments(add: Add, picked: readonly PickedAttachment[]): Promise<void> {
  // Only items picked together share a `pick`.
  const together = picked.length > 1 ? { pick: uuid() } : {};
  // Each copy is awaited, so that the items are added in the order of the picks.
  for (const one of picked) {
    if (one.kind === 'photo') await queuePhoto(add, one.uri, together);
    if (one.kind === 'video') {
      add(newItem({ ...together, kind: 'video', uri: one.uri, prepared: false, durationMs: one.durationMs }));
    }
    if (one.kind === 'file') {
      await queueFile(add, 'file', one.uri, { ...together, name: one.name, size: one.size, mime: one.mime });
    }
  }
}
