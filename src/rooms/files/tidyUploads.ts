import { purgeOrphanMedia } from '@/backend/media/purges';
import { numberOf } from '@/backend/models/fields';
import { readCachedList, saveCachedList } from '../cache/messageCache';

const CHECKED = 'uploads-checked';
const WEEK_MS = 7 * 86_400_000;

/**
 * Removes the user's uploads that nothing needs, once a week. To find them the backend looks at every file that the user
 * ever sent, and it names none that is younger.
 */
export async function tidyUploads(userId: string): Promise<void> {
  const last = numberOf(await readCachedList(userId, CHECKED));
  const isRecent = last !== null && Math.abs(Date.now() - last) < WEEK_MS; // the clock may have been put back since
  if (!isRecent && (await purgeOrphanMedia())) await saveCachedList(userId, CHECKED, Date.now());
}
