import { type ChatOutboxItem, readOutbox } from '@/backend/models/chatOutboxItem';
import { fieldsOf, listOf } from '@/backend/models/fields';
import { tagOwner } from '@/backend/models/owner';
import { storage } from '@/platform/kept/storage';
import { adoptsUntagged, currentOwner, readMark } from './owner';
import { handToHolder, runForRoom, settledRoom } from './roomHold';

const KEYS = 'velmora.outbox.';
/** Named where a room's id stands otherwise. */
const MOMENTS = 'moments';
const keyOf = (roomId: string) => KEYS + roomId;

/** What the user has not sent yet in a room. Never fails. */
export const loadOutbox = (roomId: string): Promise<ChatOutboxItem[]> => readStored(roomId).catch(() => []);

async function readStored(roomId: string, of?: string): Promise<ChatOutboxItem[]> {
  const stored = await storage.read(keyOf(roomId));
  const owner = of ?? currentOwner();
  return owner ? tagOwner(readOutbox(stored, owner, adoptsUntagged()), owner) : [];
}

/** Whatever has something stored that waits to be sent: rooms, and the moments. */
export const storedOutboxes = async (): Promise<string[]> =>
  (await storage.keys(KEYS)).map((key) => key.slice(KEYS.length));

/** How many of the user's messages and moments still wait on this phone. */
export async function countUnsent(): Promise<{ messages: number; moments: number }> {
  const names = await storedOutboxes();
  const texts = await storage.readMany(names.map(keyOf));
  const count = { messages: 0, moments: 0 };
  names.forEach((name, index) => {
    const items = listOf(JSON.parse(texts[index] ?? '[]')).map(fieldsOf);
    const left = items.filter(({ owner, discarded }) => owner === currentOwner() && !discarded);
    count[name === MOMENTS ? 'moments' : 'messages'] += left.length;
  });
  return count;
}

/** The stored text of every room's outbox, whoever it belongs to. Fails when one can't be read. */
export async function readStoredOutboxes(): Promise<string[]> {
  const stored = await storage.readMany(await storage.keys(KEYS));
  return stored.filter((text) => text !== null);
}

/**
 * Stores the whole list in place of the last one, which only the thread that holds the room may do, or its running job.
 * Never fails: the list is stored again at its next change.
 */
export const saveOutbox = (roomId: string, items: readonly ChatOutboxItem[]): Promise<void> =>
  store(roomId, items).catch(() => {});

async function store(roomId: string, items: readonly ChatOutboxItem[], owner = currentOwner()): Promise<void> {
  const lasting = items.map((item) => {
    const { progress: _, yields: __, ...stored } = item;
    return stored;
  });
  if (items.length > 0 && owner) await storage.write(keyOf(roomId), JSON.stringify(tagOwner(lasting, owner)));
  else await storage.remove(keyOf(roomId));
}

/**
 * Leaves a message that could not be sent to whoever sends the room's outbox next: the open thread, or the stored list.
 * Works without a screen too, where nobody has said yet whose lists these are. Fails when they aren't the user's.
 */
export async function leaveUnsent(roomId: string, userId: string, item: ChatOutboxItem): Promise<void> {
  const check = async () => {
    if ((currentOwner() ?? (await readMark())) !== userId) throw new Error('The outbox is not of this user.');
  };
  const append = async () => {
    const items = await readStored(roomId, userId);
    await check(); // a sign-out may have begun
    await store(roomId, [...items, item], userId);
  };
  await check();
  while (!handToHolder(roomId, item) && !(await runForRoom(roomId, append))) await settledRoom(roomId);
}
