/*
 * Checks the untyped data of a button or reply on a chat's notification and turns it into an
 * action that can be carried out, or null.
 */
import { idOf } from './idOf';
import { trimmed } from './pushStyles';

export const REPLY_MAX = 2_000;

type Reply = { op: 'reply'; roomId: string; messageId: string; text: string };
export type ChatAction = { op: 'mute'; roomId: string } | { op: 'read'; roomId: string; messageId: string } | Reply;

/** What the user did on a chat's notification; null when it can't be done. */
export function chatActionOf(data: unknown): ChatAction | null {
  const { op, ...fields }: Record<string, unknown> = Object(data);
  const roomId = idOf(fields.roomId);
  const messageId = idOf(fields.messageId);
  if (!roomId) return null;
  // Muting concerns the whole room, so it is settled before a message id is demanded.
  if (op === 'mute') return { op, roomId };
  if (!messageId) return null;
  if (op === 'read') return { op, roomId, messageId };
  const text = trimmed(fields.text);
  return op === 'reply' && text && text.length <= REPLY_MAX ? { op, roomId, messageId, text } : null;
}
