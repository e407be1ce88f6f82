import { reported } from '@/backend/client/report';
import { files } from '@/platform/files';

/** Deletes a video that was picked or made, and isn't needed any more. Only the cache holds such; never fails. */
export async function dropCachedVideo(uri: string | null | undefined): Promise<void> {
  if (uri?.startsWith(files.cache)) await files.remove(uri).catch(reported('video.drop'));
}
