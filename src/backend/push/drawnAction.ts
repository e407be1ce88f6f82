/*
 * Turns the untyped data of a pressed notification button into a checked action, or null when a
 * field it needs is missing or unknown, and words the failure of such an action. The tag is
 * carried along so that a failure can be shown on the same notification.
 */
import { CHECK_IN_ORDER, FLARE_ANSWERS, type FlareKind } from '@/backend/models/checkIns';
import { oneOf } from '@/backend/models/fields';
import { idOf } from './idOf';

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
    // An answer is looked up under its own kind of check-in, so one that only another kind offers
    // gives null.
    const answer = fkind && oneOf(FLARE_ANSWERS[fkind], fields.answer);
    return flareId && fkind && answer ? { op, flareId, fkind, answer, tag } : null;
  }
  const roomId = idOf(fields.roomId);
  const sender = idOf(fields.sender);
  if (!roomId) return null;
  if (op === 'same') return sender ? { op, roomId, sender, tag } : null;
  return op === 'onmyway' ? { op, roomId, tag } : null;
}

export const failedLine = ({ op }: Pick<DrawnAction, 'op'>): string =>
  op === 'answer'
    ? "Your answer didn't go. Open Velmora to try again."
    : "That didn't send. Open Velmora to try again.";
