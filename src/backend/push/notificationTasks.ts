import { ask } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { inTime } from '@/backend/client/inTime';
import { report, reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { setChatMuted } from '@/backend/data/chatPrefs';
import { answerFlare, sendFlares } from '@/backend/data/checkIns';
import { sendMessage } from '@/backend/data/messages';
import { leaveUnsent } from '@/backend/data/outbox';
import { currentOwner, readMark } from '@/backend/data/owner';
import { markRoomRead } from '@/backend/data/unread';
import { FLARE_TITLE } from '@/backend/models/checkIns';
import { uuid } from '@/platform/kept/random';
import { type ChatAction, chatActionOf, type DrawnAction, drawnActionOf, failedLine } from './notificationActions';
import { trimmed } from './pushData';
import { drawnFailed } from './pushDrawing';

export const ON_MY_WAY = 'On my way';

const PATIENCE_MS = 10_000; // a phone soon stops what runs without a screen

/** Does without a screen what the user asked for on a chat's notification. Never fails. */
export async function chatActionFromNotification(data: unknown): Promise<void> {
  const action = chatActionOf(data);
  if (!action) return;
  try {
    if (action.op === 'reply') return await reply(action);
    if (!(await currentUserId())) return;
    if (action.op === 'mute') await setChatMuted(action.roomId, true);
    else await markRoomRead(action.roomId, action.messageId);
  } catch (error) {
    report(error, `chatPush.${action.op}`);
  }
}

/** A reply that can't be sent is left to the room's outbox, under its id: if it did arrive, it stays one message. */
async function reply({ roomId, messageId, text }: Extract<ChatAction, { op: 'reply' }>) {
  const unsent = { localId: uuid(), body: text, at: new Date().toISOString(), replyTo: messageId };
  let me: string | null = null;

  async function send() {
    me = await currentUserId();
    const mine = me && (await memberIds(roomId, me)).get(me);
    if (mine) await sendMessage(roomId, mine, text, unsent.localId, messageId);
    return !!mine;
  }

  try {
    if (!(await inTime(send(), PATIENCE_MS))) return;
  } catch (error) {
    report(error, 'chatPush.reply');
    // Without network, a session that has run out doesn't say whose it is. Then it is that of the phone's owner.
    const writer = me ?? currentOwner() ?? (await readMark());
    if (writer) await leaveUnsent(roomId, writer, { ...unsent, state: 'failed' });
    return;
  }
  await markRoomRead(roomId, unsent.localId).catch(reported('chatPush.replyRead'));
}

/** Does without a screen what a drawn notification's button asks for, and shows there that it failed. Never throws. */
export async function drawnActionFromNotification(data: unknown): Promise<void> {
  const action = drawnActionOf(data);
  if (!action) return;
  const { who }: Record<string, unknown> = Object(data);
  try {
    await inTime(press(action, trimmed(who) || 'them'), PATIENCE_MS);
  } catch (error) {
    report(error, `drawnPush.${action.op}`);
    await drawnFailed(action.tag, failedLine(action));
  }
}

async function press(action: DrawnAction, name: string) {
  const me = await currentUserId();
  if (!me) return;
  if (action.op === 'answer') return answerFlare(action.flareId, action.fkind, action.answer);

  const { roomId } = action;
  const sender = action.op === 'same' ? action.sender : me;
  const members = await memberIds(roomId, me, sender);
  const mine = members.get(me);
  const theirs = members.get(sender);
  if (!mine) throw new Error('Not in this room.');
  if (action.op === 'onmyway') return sendMessage(roomId, mine, ON_MY_WAY, uuid());

  if (!theirs) throw new Error('They are not in this room.');
  const target = { memberId: theirs, name, userId: sender };
  const [result] = await sendFlares(roomId, mine, 'thinking_of_you', FLARE_TITLE.thinking_of_you, [target]);
  if (!result?.ok) throw new Error(result?.message ?? 'Not sent.');
}

/** The memberships that these users have in a room, by user. Who isn't in it is missing. */
async function memberIds(roomId: string, ...userIds: string[]): Promise<Map<string, string>> {
  const members = supabase.from('memberships').select('id, user_id').eq('constellation_id', roomId);
  return new Map((await ask(members.in('user_id', userIds))).map(({ id, user_id }) => [user_id, id]));
}
