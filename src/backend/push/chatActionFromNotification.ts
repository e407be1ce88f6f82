import { currentUserId } from '@/backend/client/currentUser';
import { inTime } from '@/backend/client/inTime';
import { report } from '@/backend/client/report';
import { setChatMuted } from '@/backend/data/chatPrefs';
import { sendMessage } from '@/backend/data/messages';
import { leaveUnsent } from '@/backend/data/outbox';
import { currentOwner, readMark } from '@/backend/data/owner';
import { markRoomRead } from '@/backend/data/unread';
import { uuid } from '@/platform/random';
import { type ChatAction, chatActionOf } from './chatAction';
import { memberIds } from './memberIds';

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
  await markRoomRead(roomId, unsent.localId).catch((error: unknown) => report(error, 'chatPush.replyRead'));
}
