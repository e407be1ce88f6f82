import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { isAlreadyUploaded, thumbPathFor } from '@/backend/models/mediaPath';
import { type Bucket, forgetAddress } from './signedAddresses';

/** Stores a file, never over another. */
export async function storeFile(bucket: Bucket, path: string, bytes: Uint8Array, contentType: string): Promise<void> {
  const { error } = await supabase.storage.from(bucket).upload(path, bytes, { contentType });
  if (error) throw error;
}

/** The same for a path that names one file for ever: when it is there, an earlier attempt has stored it. */
export async function storeOnce(...file: Parameters<typeof storeFile>): Promise<void> {
  await storeFile(...file).catch((error: unknown) => {
    if (!isAlreadyUploaded(error)) throw error;
  });
}

/** Answers how many were removed: the backend passes over those that are gone, or not the user's, without an error. */
export async function removeFiles(bucket: Bucket, paths: string[]): Promise<number> {
  if (paths.length === 0) return 0; // refused otherwise
  for (const path of paths) forgetAddress(bucket, path);
  const { data, error } = await supabase.storage.from(bucket).remove(paths);
  if (error) throw error;
  return data.length;
}

/** A chat's file, and the small picture that a photo or a video may have beside it. */
const withSmallPicture = (path: string): string[] =>
  /\.(mp4|jpg|png|webp)$/.test(path) ? [path, thumbPathFor(path)] : [path];

/** Removes a chat's file with its small picture. A failure is reported as `where`. */
export async function removeChatFile(path: string, where: string): Promise<void> {
  await removeFiles('media', withSmallPicture(path)).catch(reported(where));
}

/** A name for a file that no other has. */
export const stamp = (): string => Date.now().toString(36) + Math.random().toString(36).slice(2, 8);

/** What a picture's address says about its type. */
export function extensionOf(address: string): { ext: string; type: string } {
  const name = address.replace(/\?.*/s, '').toLowerCase();
  const ext = ['png', 'webp'].find((known) => name.endsWith(`.${known}`));
  return ext ? { ext, type: `image/${ext}` } : { ext: 'jpg', type: 'image/jpeg' };
}
