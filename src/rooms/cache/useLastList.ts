import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { createOwnedStore, currentOwner } from '@/backend/data/owner';
import { listOf } from '@/backend/models/fields';
import { readCachedList, saveCachedList } from './messageCache';

/** The lists by name, as the backend has last answered them, or else as the phone had kept them. */
const held = createOwnedStore(() => new Map<string, readonly unknown[]>());

/**
 * Keeps an answer for the next visit, also after a restart. A list whose name ends with `:` and a room's id goes with the
 * room.
 */
export function noteLastList(name: string, list: readonly unknown[]): void {
  held.get().set(name, list);
  const owner = currentOwner();
  if (owner) void saveCachedList(owner, name, list);
}

/**
 * What a list was when the screen last came to the front: drawn from that, nothing that people are about to press moves when
 * the next answer comes. Undefined until the phone has looked, null when it knows nothing. `read` makes an entry of a stored
 * one, which another version of the app may have written.
 */
export function useLastList<Item>(name: string, read: (stored: unknown) => Item | null) {
  const known = () => held.get().get(name) as readonly Item[] | undefined;
  const [last, setLast] = useState<{ name: string; list?: readonly Item[] | null }>(() => ({ name, list: known() }));
  useFocusEffect(
    useCallback(() => {
      let isHere = true;
      const list = known();
      if (list) setLast({ name, list });
      else void readStored(name, read).then((stored) => isHere && setLast({ name, list: stored }));
      return () => void (isHere = false);
    }, [name, read]),
  );
  return last.name === name ? last.list : undefined;
}

async function readStored<Item>(name: string, read: (stored: unknown) => Item | null) {
  const lists = held.get();
  const owner = currentOwner();
  const stored = owner && (await readCachedList(owner, name));
  if (!Array.isArray(stored)) return null;
  const list = listOf(stored).flatMap((entry) => read(entry) ?? []);
  lists.set(name, list);
  return list;
}
