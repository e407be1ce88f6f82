import { useEffect } from 'react';
import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { useStore } from '@/store';
import { createPhotoPathCache } from './photoPathCache';
import { forgetAddresses } from './signedAddresses';
import { usePhoto } from './usePhoto';

const paths = createPhotoPathCache(
  async (ids) => {
    const rows = await ask(supabase.from('profiles').select('id, photo_path').in('id', ids));
    return Object.fromEntries(rows.map((row) => [row.id, row.photo_path || null]));
  },
  { onError: (error) => report(error, 'media.paths') },
);

/** Where people's photos lie, by their user ids, when it was read along with something else. */
export const notePhotoPaths = paths.prime;

/** Forgets every photo and every signed address. Called at each sign-out: the next account asks for itself. */
export function forgetPhotoPaths(): void {
  forgetAddresses();
  paths.clear();
}

/** Where a person's photo lies: null when they have none, undefined until it is known. */
export function usePersonPhotoPath(userId: string | null | undefined): string | null | undefined {
  useEffect(() => {
    if (userId) paths.request([userId]);
  }, [userId]);
  return useStore({ subscribe: paths.subscribe, get: () => (userId ? paths.peek(userId) : undefined) });
}

/** The address of a person's photo for an image to show, or null. */
export const usePersonPhoto = (userId: string | null | undefined): string | null =>
  usePhoto('avatars', usePersonPhotoPath(userId));
