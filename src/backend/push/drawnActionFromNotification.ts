/*
 * Carries out a drawn notification's button: the data is checked, the work runs against a time
 * limit, and whatever throws on the way is reported and shown under the notification's tag. So
 * `run` signals failure by throwing.
 */
import { currentUserId } from '@/backend/client/currentUser';
import { inTime } from '@/backend/client/inTime';
import { report } from '@/backend/client/report';
import { answerFlare, sendFlares } from '@/backend/data/checkIns';
import { sendMessage } from '@/backend/data/messages';
import { FLARE_TITLE } from '@/backend/models/checkIns';
import { uuid } from '@/platform/random';
import { type DrawnAction, drawnActionOf, failedLine } from './drawnAction';
import { drawnFailed } from './drawnNotifications';
import { memberIds } from './memberIds';
import { trimmed } from './pushStyles';

export const ON_MY_WAY = 'On my way';

const PATIENCE_MS = 10_000; // then the user is told that it failed

/** Does without a screen what a drawn notification's button asks for, and shows there that it failed. Never throws. */
export async function drawnActionFromNotification(data: unknown): Promise<void> {
  const action = drawnActionOf(data);
  if (!action) return;
  const { who }: Record<string, unknown> = Object(data);
  try {
    await inTime(run(action, trimmed(who) || 'them'), PATIENCE_MS);
  } catch (error) {
    report(error, `drawnPush.${action.op}`);
    await drawnFailed(action.tag, failedLine(action));
  }
}

async function run(action: DrawnAction, name: string) {
  const me = await currentUserId();
  // With nobody signed in this ends quietly: nothing is sent and no failure is shown.
  if (!me) return;
  if (action.op === 'answer') return answerFlare(action.flareId, action.fkind, action.answer);

  const { roomId } = action;
  // Only `same` has another person to look up; for `onmyway` the user stands in for the sender.
  const sender = action.op === 'same' ? action.sender : me;
  const members = await memberIds(roomId, me, sender);
  const mine = members.get(me);
  const theirs = members.get(sender);
  if (!mine) throw new Error('Not in this room.');
  if (action.op === 'onmyway') return sendMessage(roomId, mine, ON_MY_WAY, uuid());

  if (!theirs) throw new Error('They are not in this room.');
  const target = { memberId: theirs, name, userId: sender };
  const [result] = await sendFlares(roomId, mine, 'thinking_of_you', FLARE_TITLE.thinking_of_you, [target]);
  // The outcome for each target comes back as a result, so a refusal has to be thrown here to
  // reach the user. No result at all counts as not sent.
  if (!result?.ok) throw new Error(result?.message ?? 'Not sent.');
}
