import { useEffect } from 'react';
import { ask } from '@/backend/client/ask';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { createOwnedStore } from '@/backend/data/owner';
import { useStore } from '@/store';
import { createPhotoPathCache, type PhotoPaths } from './photoPathCache';
import { usePhoto } from './usePhoto';

const photoPaths = createOwnedStore(() => createPhotoPathCache(readPhotoPaths, { onError: reported('media.paths') }));

/** Where these people's photos lie, asked of the backend. Who has no profile any more is missing. */
export async function readPhotoPaths(ids: string[]): Promise<PhotoPaths> {
  const rows = await ask(supabase.from('profiles').select('id, photo_path').in('id', ids));
  return Object.fromEntries(rows.map((row) => [row.id, row.photo_path || null]));
}

/** Where people's photos lie, by their user ids, when it was read along with something else. */
export const notePhotoPaths = (paths: PhotoPaths): void => photoPaths.get().prime(paths);

/** Where a person's photo lies: null when they have none, undefined until it is known. */
export function usePersonPhotoPath(userId: string | null | undefined): string | null | undefined {
  const paths = useStore(photoPaths);
  useEffect(() => {
    if (userId) paths.request([userId]);
  }, [userId]);
  return useStore({ subscribe: paths.subscribe, get: () => (userId ? paths.peek(userId) : undefined) });
}

/** The address of a person's photo for an image to show, or null. */
export const usePersonPhoto = (userId: string | null | undefined): string | null =>
  usePhoto('avatars', usePersonPhotoPath(userId));
