import type { ChatPush, DrawnPush } from '@/backend/models/push';

/** A push as it arrives: nobody has read it yet. */
export type RawPush = Readonly<Record<string, unknown>>;

const isText = (value: unknown) => typeof value === 'string';

export const isChatStyle = (data: RawPush): data is ChatPush =>
  data.style === '1' && data.kind === 'message' && isText(data.roomId) && isText(data.line);

export const isDrawnStyle = (data: RawPush): data is DrawnPush =>
  data.style === '2' && isText(data.head) && isText(data.line) && isText(data.roomId);

/** Who writes, and in which chat when the push names one. */
export function chatPushTitle(data: RawPush): string {
  const name = trimmed(data.who) || 'Velmora';
  const chat = trimmed(data.chat);
  return chat ? `${name} · ${chat}` : name;
}

/** A text without the space around it; empty when it is none. */
export const trimmed = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');
