import { useEffect, useState } from 'react';
import { createOwnedStore, currentOwner } from '@/backend/data/owner';
import { numberOf, listOf } from '@/backend/models/fields';
import { readCachedList, saveCachedList } from '@/rooms/cache/messageCache';
import type { PhotoSize } from './photoBox';

const KEPT = 'photo sizes';
const MOST = 500;
const SAVED_AFTER_MS = 1_000;

/** By message: a line that comes back into sight has to be as high as it was, also when its chat is opened again. */
const measured = createOwnedStore(() => ({ sizes: new Map<string, PhotoSize>(), isRead: false, isSaving: false }));

async function readSizes() {
  const held = measured.get();
  const owner = currentOwner();
  if (held.isRead || !owner) return;
  for (const entry of listOf(await readCachedList(owner, KEPT))) {
    const [id, wide, high] = listOf(entry);
    const [width, height] = [numberOf(wide), numberOf(high)];
    if (typeof id === 'string' && width && height && !held.sizes.has(id)) held.sizes.set(id, { width, height });
  }
  held.isRead = true;
}

function note(messageId: string, size: PhotoSize) {
  const held = measured.get();
  const owner = currentOwner();
  const before = held.sizes.get(messageId);
  if (before?.width === size.width && before.height === size.height) return;
  held.sizes.set(messageId, size);
  if (held.isSaving || !owner) return;
  held.isSaving = true;
  setTimeout(() => {
    held.isSaving = false;
    const newest = [...held.sizes].slice(-MOST);
    void saveCachedList(
      owner,
      KEPT,
      newest.map(([id, { width, height }]) => [id, width, height]),
    );
  }, SAVED_AFTER_MS);
}

/** Whether the sizes are there that were measured before. A chat drawn sooner would jump as its pictures load. */
export function useSizesRead(): boolean {
  const [isRead, setRead] = useState(() => measured.get().isRead);
  useEffect(() => {
    if (!isRead) void readSizes().then(() => setRead(true));
  }, [isRead]);
  return isRead;
}

/** The size of a message's picture, once it is known, and what to call when the picture has loaded. */
export function useLoadedSize(messageId: string | undefined) {
  const [size, setSize] = useState(() => measured.get().sizes.get(messageId ?? ''));
  function onLoad(loaded: PhotoSize) {
    if (messageId) note(messageId, loaded);
    if (loaded.width !== size?.width || loaded.height !== size.height) setSize(loaded);
  }
  return [size, onLoad] as const;
}
