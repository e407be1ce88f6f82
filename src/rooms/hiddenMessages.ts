import { createOwnedStore } from '@/backend/data/owner';
import { listOf } from '@/backend/models/fields';
import { storage } from '@/platform/kept/storage';

/** So many ids of deleted messages are kept for a room once all its messages are known. */
const HIDDEN_CAP = 500;

export const hiddenKeyOf = (roomId: string): string => `velmora.hidden.${roomId}`;

/** The messages that the user has deleted for themselves in a room, for a view of what else is there. */
export const readHidden = async (roomId: string): Promise<string[]> =>
  parseHidden(await storage.read(hiddenKeyOf(roomId)));

/** The same by room, as far as anybody has asked. */
export const hiddenByRoom = createOwnedStore<ReadonlyMap<string, readonly string[]>>(() => new Map());

export const noteHidden = (...lists: readonly (readonly [roomId: string, ids: readonly string[]])[]): void =>
  hiddenByRoom.set(new Map([...hiddenByRoom.get(), ...lists]));

/** The same of one room, oldest first, from the stored text. */
export function parseHidden(stored: string | null | undefined): string[] {
  try {
    return listOf(JSON.parse(stored || '[]'), Infinity).filter((id) => typeof id === 'string');
  } catch {
    return [];
  }
}

/** Drops the ids of messages that are gone. The same list when nothing changed. */
export function pruneHidden(
  hidden: readonly string[],
  present: ReadonlySet<string>,
  cap = HIDDEN_CAP,
): readonly string[] {
  const kept = hidden.filter((id) => present.has(id)).slice(-cap);
  return kept.length === hidden.length ? hidden : kept;
}
