import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';

/*
 * A room's stored outbox has one writer at a time: the open thread, which holds the room, or else a job.
 */

type Holder = { onUnsent: (item: ChatOutboxItem) => void };

const holders = new Map<string, Holder[]>();
const running = new Map<string, Promise<void>>();

/**
 * Keeps jobs away from a room until released. Wait for `settledRoom` before reading its stored outbox. `onUnsent` is
 * handed what others would have put there meanwhile.
 */
export function holdRoom(roomId: string, onUnsent: Holder['onUnsent']): () => void {
  const holder = { onUnsent };
  holders.set(roomId, [...(holders.get(roomId) ?? []), holder]);
  return () => {
    const left = holders.get(roomId)?.filter((other) => other !== holder);
    if (left?.length) holders.set(roomId, left);
    else holders.delete(roomId);
  };
}

const roomHeld = (roomId: string): boolean => holders.has(roomId);

/** Hands an unsent message to the thread that holds the room; false when none does. */
export function handToHolder(roomId: string, item: ChatOutboxItem): boolean {
  const holder = holders.get(roomId)?.at(-1);
  holder?.onUnsent(item);
  return holder !== undefined;
}

/** Runs the job, unless the room is held or another job is running there; then it answers false. */
export async function runForRoom(roomId: string, job: () => Promise<void>): Promise<boolean> {
  if (roomHeld(roomId) || running.has(roomId)) return false;
  const run = job().finally(() => running.delete(roomId));
  running.set(roomId, run);
  await run;
  return true;
}

/** Settles when no job is running in the room any more, however it went. */
export async function settledRoom(roomId: string): Promise<void> {
  await running.get(roomId)?.catch(() => {});
}
