/*
 * Turns the untyped data of a pressed notification into an action that can be carried out, or
 * null. `chatActionOf` serves the notifications of a chat and `drawnActionOf` the drawn ones; both
 * check each field they hand on. `failedLine` gives the words for a drawn action that went wrong.
 */
import { CHECK_IN_ORDER, FLARE_ANSWERS, type FlareKind } from '@/backend/models/checkIns';
import { idOf, oneOf } from '@/backend/models/fields';
import { trimmed } from './pushData';

const REPLY_MAX = 2_000;

type Reply = { op: 'reply'; roomId: string; messageId: string; text: string };
export type ChatAction = { op: 'mute'; roomId: string } | { op: 'read'; roomId: string; messageId: string } | Reply;

/** What the user did on a chat's notification; null when it can't be done. */
export function chatActionOf(data: unknown): ChatAction | null {
  // `Object` turns null and undefined into an empty object, so that taking fields out of them
  // doesn't throw.
  const { op, ...fields }: Record<string, unknown> = Object(data);
  const roomId = idOf(fields.roomId);
  const messageId = idOf(fields.messageId);
  if (!roomId) return null;
  // Muting needs only the room, so this comes before the check of the message id.
  if (op === 'mute') return { op, roomId };
  if (!messageId) return null;
  if (op === 'read') return { op, roomId, messageId };
  const text = trimmed(fields.text);
  // Measured after trimming: 2 000 characters pass, 2 001 give null, and so does a text of spaces
  // alone.
  return op === 'reply' && text && text.length <= REPLY_MAX ? { op, roomId, messageId, text } : null;
}

/** `tag` names the notification; empty when it is not known. */
export type DrawnAction = { tag: string } & (
  | { op: 'answer'; flareId: string; fkind: FlareKind; answer: string }
  | { op: 'same'; roomId: string; sender: string }
  | { op: 'onmyway'; roomId: string }
);

/** What the button of a drawn notification asks for; null when it can't be done. */
export function drawnActionOf(data: unknown): DrawnAction | null {
  const { op, ...fields }: Record<string, unknown> = Object(data);
  const tag = typeof fields.tag === 'string' ? fields.tag : '';
  if (op === 'answer') {
    const flareId = idOf(fields.flareId);
    const fkind = oneOf(CHECK_IN_ORDER, fields.fkind);
    // The kind is checked first, so the answers are only looked up under a known kind. A name like
    // `constructor`, which every object has, never gets here.
    const answer = fkind && oneOf(FLARE_ANSWERS[fkind], fields.answer);
    return flareId && fkind && answer ? { op, flareId, fkind, answer, tag } : null;
  }
  const roomId = idOf(fields.roomId);
  const sender = idOf(fields.sender);
  // Both of the remaining actions need a room; only `same` needs a sender too.
  if (!roomId) return null;
  if (op === 'same') return sender ? { op, roomId, sender, tag } : null;
  return op === 'onmyway' ? { op, roomId, tag } : null;
}

export const failedLine = ({ op }: Pick<DrawnAction, 'op'>): string =>
  op === 'answer'
    ? "Your answer didn't go. Open Velmora to try again."
    : "That didn't send. Open Velmora to try again.";
