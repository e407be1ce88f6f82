import { openAccountStorage } from '@/backend/data/accountStorage';
import { picker } from '@/platform/pictures/picker';
import { outboxOf } from '../thread/outboxes';
import { queueAttachments } from '../thread/queueing';
import { sendableMedia } from './pickers';

/** Names the chat that a pick is running for, and when it began. */
const NOTE = 'velmora.pick.room';

/** Runs a pick, with its chat noted meanwhile: Android may end the app behind its camera or gallery. */
export async function noted<T>(roomId: string, pick: () => Promise<T>): Promise<T> {
  const kept = openAccountStorage();
  await kept.write(NOTE, `${roomId} ${Date.now()}`).catch(() => {});
  try {
    return await pick();
  } finally {
    await kept.remove(NOTE).catch(() => {});
  }
}

/** Sends what the user had picked when Android ended the app to that chat. `memberIn` tells their membership there. */
export async function sendInterruptedPick(memberIn: (roomId: string) => string | undefined): Promise<void> {
  const kept = openAccountStorage();
  const [roomId, at] = (await kept.read(NOTE))?.split(' ') ?? [];
  const picked = await picker.interrupted(roomId ? Number(at) : undefined); // also without a note, or a later one would get it
  if (!roomId) return;
  const outbox = outboxOf(roomId); // of whoever picked, should they sign out meanwhile
  await kept.remove(NOTE);
  const memberId = memberIn(roomId);
  if (memberId) outbox.join(memberId);
  const { items } = await sendableMedia(picked);
  await queueAttachments(outbox.add, items);
}
