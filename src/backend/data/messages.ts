import { ask } from '@/backend/client/ask';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { removeChatFile, removeFiles } from '@/backend/media/storedFiles';
import { beforeFilter, type Cursor, MESSAGE_PAGE } from '@/backend/models/cursor';
import { type Message, toldMessage, type ToldMessage, toMessage } from '@/backend/models/message';
import { MESSAGE_COLUMNS } from '@/backend/models/messageColumns';
import { wake } from '@/backend/push/wake';
import { followRows } from '@/backend/realtime/rowFeed';
import { uuid } from '@/platform/kept/random';
import { insertMessage } from './insertMessage';
import { lacksColumn } from './missing';

/** The newest messages of a room, oldest first. */
export async function listMessages(roomId: string, limit = MESSAGE_PAGE): Promise<Message[]> {
  return (await readPage(roomId, { limit })).reverse();
}

/** The messages just older than the cursor, oldest first. */
export async function listOlderMessages(roomId: string, before: Cursor, limit = MESSAGE_PAGE): Promise<Message[]> {
  return (await readPage(roomId, { limit, before })).reverse();
}

/** Longer than this, a room's past is only read from a day on. */
export const HISTORY_LENGTH = 1_000;

/** What a room can tell of its past at once, oldest first. */
export const readRoomHistory = (roomId: string): Promise<Message[]> => listMessages(roomId, HISTORY_LENGTH);

/** The messages written at that time or later, oldest first, each once; no more than so many pages of them. */
export async function listMessagesSince(roomId: string, since: string, limit = 200, pages = 5): Promise<Message[]> {
  const found = new Map<string, Message>();
  for (let page = 0; page < pages; page++) {
    const messages = await readPage(roomId, { limit, since });
    const known = found.size;
    for (const message of messages) found.set(message.id, message);
    const last = messages.at(-1);
    if (!last || messages.length < limit || found.size === known) break;
    since = last.createdAt; // others of the same moment may follow, so it is read again
  }
  return [...found.values()];
}

/** The messages that were taken back at that time or later. */
export const listDeletedSince = (roomId: string, since: string): Promise<Message[]> =>
  readPage(roomId, { limit: 1_000, deletedSince: since }).catch((error: unknown) => {
    if (lacksColumn(error)) return [];
    throw error;
  });

type Page = { limit: number; before?: Cursor; since?: string; deletedSince?: string };

/** Newest first, but oldest first from a time on. A backend that lacks a column is asked for fewer. */
async function readPage(roomId: string, page: Page, step = 0): Promise<Message[]> {
  const { limit, before, since, deletedSince } = page;
  let rows = supabase
    .from('messages')
    .select<string, Record<string, unknown>>(MESSAGE_COLUMNS[step])
    .eq('constellation_id', roomId);
  if (since !== undefined) rows = rows.gte('created_at', since);
  if (deletedSince !== undefined) rows = rows.gte('deleted_at', deletedSince);
  if (before) rows = rows.lte('created_at', before.at).or(beforeFilter(before));
  const order = { ascending: since !== undefined };
  const column = deletedSince === undefined ? 'created_at' : 'deleted_at';
  try {
    return (await ask(rows.order(column, order).order('id', order).limit(limit))).map(toMessage);
  } catch (error) {
    if (!lacksColumn(error) || step + 1 === MESSAGE_COLUMNS.length) throw error;
    return readPage(roomId, page, step + 1);
  }
}

const SENT = 'id, constellation_id, sender_member_id, kind, body, media_path, reply_to, created_at';

/**
 * Writes a text into a room and wakes its members. Sent again under the same id, after an answer that was lost, it is
 * still one message. The answer of the first time has no `senderUserId` and no `expiresAt`.
 */
export async function sendMessage(
  roomId: string,
  senderMemberId: string,
  body: string,
  id = uuid(),
  replyTo?: string | null,
): Promise<Message> {
  const row = {
    id,
    constellation_id: roomId,
    sender_member_id: senderMemberId,
    kind: 'text',
    body,
    ...(replyTo && { reply_to: replyTo }),
  };
  const stored = await insertMessage(row, SENT);
  void wake({ kind: 'message', roomId, line: 'said something' });
  return stored;
}

/**
 * Follows a room's messages, new ones and changed ones, until the returned function is called. `onGap` says that some
 * may have been missed: read what came since the last one. So may those that came before `onJoin`, which is told once.
 */
export function onMessage(
  roomId: string,
  onRow: (message: ToldMessage) => void,
  onGap?: () => void,
  onJoin?: () => void,
): () => void {
  return followRows({
    name: `messages:${roomId}`,
    table: 'messages',
    changes: ['INSERT', 'UPDATE'],
    filter: `constellation_id=eq.${roomId}`,
    onRow: (row) => onRow(toldMessage(row)),
    onGap,
    onJoin,
  });
}

/** Takes a message back from everybody, and its file with it. */
export async function deleteMessageForEveryone(messageId: string): Promise<void> {
  const path = await ask(supabase.rpc('delete_message_for_everyone', { p_message: messageId }));
  if (path) await removeChatFile(path, 'message.deleteForEveryone.file');
}

/** Removes the user's files whose messages have gone. Only their owner can. */
export async function sweepErasedMedia(): Promise<void> {
  const erased = await ask(supabase.rpc('my_erased_media')).catch(() => []); // the next sweep asks again
  const paths = erased.map(({ path }) => path).filter(Boolean);
  await removeFiles('media', paths).catch(reported('message.sweepErased'));
}
