import { idOf } from '@/backend/models/fields';
import type { ChatPush, DrawnPush } from '@/backend/models/push';
import type { AppNotification } from '@/platform/background/notifications.types';

/** A push as it arrives: nobody has read it yet. */
export type RawPush = Readonly<Record<string, unknown>>;

/** The style of what the app has posted itself. */
export const POSTED = 'local';

const recordOf = (value: unknown): Record<string, unknown> | null =>
  typeof value === 'object' && value !== null ? { ...value } : null;

/** The data of a push, from what the phone hands a background task. Empty when it hands over something else. */
export function pushData(payload: unknown): Record<string, unknown> {
  const { data: given, actionIdentifier }: Record<string, unknown> = Object(payload);
  if (actionIdentifier !== undefined) return {}; // a tap on a notification
  const data = recordOf(given) ?? {};
  const { dataString, body } = data;
  if (typeof dataString === 'string') {
    const unpacked = parse(dataString);
    if (unpacked === undefined) return {};
    const fields = recordOf(unpacked);
    if (fields) return fields;
  }
  return (typeof body === 'string' && recordOf(parse(body))) || data;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Who sent a push, or null. */
export function senderOf(data: RawPush): string | null {
  const sender = data.sender ?? data.from;
  return typeof sender === 'string' && sender ? sender : null;
}

const isText = (value: unknown) => typeof value === 'string';

/** Whether it tells of a message, and in which room. */
export const isMessagePush = (data: RawPush): data is RawPush & { roomId: string } =>
  data.kind === 'message' && isText(data.roomId);

export const isChatStyle = (data: RawPush): data is ChatPush =>
  data.style === '1' && isMessagePush(data) && isText(data.line);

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

type Shown = Pick<AppNotification, 'id' | 'data'>;

/** Those of the shown notifications that tell of a room's messages: whoever opens the chat has seen them. */
export function chatNotificationIds(shown: readonly Shown[], roomId: string): string[] {
  if (!idOf(roomId)) return [];
  const kinds: unknown[] = ['message', 'reaction', 'call-cancel']; // the last says that a call was missed
  const ofChat = shown.filter(
    ({ id, data }) => id === `room-${roomId}` || (data.roomId === roomId && kinds.includes(data.kind)),
  );
  return [...new Set(ofChat.map(({ id }) => id))];
}
