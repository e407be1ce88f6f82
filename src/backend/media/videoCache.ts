import { reported } from '@/backend/client/report';
import { files } from '@/platform/files/files';

/** Deletes a picked or made file that isn't needed any more. Only the cache holds such; never fails. */
export async function dropCached(uri: string | null | undefined): Promise<void> {
  if (uri?.startsWith(files.cache)) await files.remove(uri).catch(reported('media.drop'));
}
