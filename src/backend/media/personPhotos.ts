import { useEffect } from 'react';
import { ask } from '@/backend/client/ask';
import { fetchInTime } from '@/backend/client/fetchInTime';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { createOwnedStore, currentOwner } from '@/backend/data/owner';
import { files } from '@/platform/files/files';
import { useStore } from '@/store';
import { createPhotoFiles } from './photoFiles';
import { createPhotoPathCache, type PhotoPaths } from './photoPathCache';
import { heldAddress, signMedia } from './signedAddresses';

const photoPaths = createOwnedStore(() => createPhotoPathCache(readPhotoPaths, { onError: reported('media.paths') }));

/** Where these people's photos lie, asked of the backend. Who has no profile any more is missing. */
export async function readPhotoPaths(ids: string[]): Promise<PhotoPaths> {
  const rows = await ask(supabase.from('profiles').select('id, photo_path').in('id', ids));
  return Object.fromEntries(rows.map((row) => [row.id, row.photo_path || null]));
}

/** Where people's photos lie, by their user ids, when it was read along with something else. */
export const notePhotoPaths = (paths: PhotoPaths): void => photoPaths.get().prime(paths);

/** The address that a person's photo has already. */
export const heldPhotoOf = (userId: string): string | null =>
  heldAddress('avatars', photoPaths.get().peek(userId))?.url ?? null;

/** Where a person's photo lies: null when they have none, undefined until it is known. */
export function usePersonPhotoPath(userId: string | null | undefined): string | null | undefined {
  const paths = useStore(photoPaths);
  useEffect(() => {
    if (userId) return eachTimeOnline(() => paths.request([userId]));
  }, [userId]);
  return useStore({ subscribe: paths.subscribe, get: () => (userId ? paths.peek(userId) : undefined) });
}

const photoFiles = createOwnedStore(() => {
  const root = `${files.cache}faces/${currentOwner()}/`;
  const isHidden = async (path: string) => (await signMedia('avatars', path)) === 'refused';
  return createPhotoFiles({ files, root, fetchPhoto, isHidden, onError: reported('media.face') });
});

async function fetchPhoto(path: string): Promise<Uint8Array | null> {
  const account = photoFiles.get();
  const signed = await signMedia('avatars', path);
  if (signed === 'refused') return null;
  const answer = signed === 'failed' ? null : await fetchInTime(signed.url);
  if (!answer?.ok) throw new Error(`A photo could not be loaded (${answer?.status ?? 'no address'}).`);
  const photo = new Uint8Array(await answer.arrayBuffer());
  if (account !== photoFiles.get()) throw new Error('Whoever asked for a photo has left.');
  return photo;
}

/** The address of a person's photo for an image to show, or null. Without the network it is the one last kept. */
export function usePersonPhoto(userId: string | null | undefined): string | null {
  const path = usePersonPhotoPath(userId);
  const photos = useStore(photoFiles);
  useEffect(() => {
    if (userId) return eachTimeOnline(() => photos.request(userId, path));
  }, [photos, userId, path]);
  return useStore({ subscribe: photos.subscribe, get: () => (userId && path !== null ? photos.peek(userId) : null) });
}
