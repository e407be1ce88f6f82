import { leaveUnsent } from '@/backend/data/outbox';
import { currentOwner } from '@/backend/data/owner';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { picker } from '@/platform/picker';
import { storage } from '@/platform/storage';
import { queueAttachments } from '@/rooms/thread/queueing';
import { sendableMedia } from './pickers';

/** Names the chat that a pick is running for. */
const NOTE = 'velmora.pick.room';

/** Runs a pick, with its chat noted meanwhile: Android may end the app behind its camera or gallery. */
export async function noted<T>(roomId: string, pick: () => Promise<T>): Promise<T> {
  await storage.write(NOTE, roomId).catch(() => {});
  try {
    return await pick();
  } finally {
    await storage.remove(NOTE).catch(() => {});
  }
}

/** Puts what the user had picked when Android ended the app into that chat's outbox. */
export async function queueInterruptedPick(): Promise<void> {
  const picked = await picker.interrupted(); // also without a note, or a later one would get it
  const roomId = await storage.read(NOTE);
  const userId = currentOwner();
  if (!roomId || !userId) return;
  await storage.remove(NOTE);
  const { items } = await sendableMedia(picked);
  const waiting: ChatOutboxItem[] = [];
  await queueAttachments((item) => waiting.push(item), items);
  for (const item of waiting) await leaveUnsent(roomId, userId, item);
}
