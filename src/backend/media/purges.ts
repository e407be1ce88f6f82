import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { report, reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { readStoredOutboxes } from '@/backend/data/outbox';
import type { Bucket } from './signedAddresses';
import { removeFiles } from './storedFiles';

const BUCKETS: readonly Bucket[] = ['avatars', 'media', 'moments', 'stickers'];
/** The backend names no more files at once, and lists no more of a folder. */
const UPLOADS_PAGE = 5_000;
const FOLDER_PAGE = 1_000;
const SLICE = 500;
/** The backend names no more uploads at once that nothing needs. */
const ORPHANS_PAGE = 500;

/** Removes every file that the user has stored, before the account goes. */
export async function purgeMyMedia(): Promise<void> {
  let isDone = false;
  while (!isDone) {
    const uploads = await ask(supabase.rpc('my_uploads'));
    isDone = uploads.length < UPLOADS_PAGE;
    for (const bucket of BUCKETS) {
      const paths = uploads.filter((upload) => upload.bucket === bucket).map((upload) => upload.path);
      if (!(await purge(bucket, paths))) isDone = false;
    }
  }
}

/** Removes the files that the user has stored in a room, which may be closed by then. */
export async function purgeMyCircleMedia(roomId: string): Promise<void> {
  const folder = `${roomId}/${await myUserId()}`;
  let isDone = false;
  while (!isDone) {
    const { data, error } = await supabase.storage.from('media').list(folder, { limit: FOLDER_PAGE });
    if (error) throw error;
    const paths = data.map(({ name }) => `${folder}/${name}`);
    isDone = (await purge('media', paths)) && paths.length < FOLDER_PAGE;
  }
}

/** Removes the files and answers whether all of them went. Fails when a request removes nothing: it never would. */
async function purge(bucket: Bucket, paths: string[]): Promise<boolean> {
  let removed = 0;
  for (let from = 0; from < paths.length; from += SLICE) {
    const count = await removeFiles(bucket, paths.slice(from, from + SLICE));
    if (count === 0) throw new Error(`The backend removed none of the files in "${bucket}".`);
    removed += count;
  }
  return removed === paths.length;
}

/** Removes uploads that no message names and that none waits for. Answers whether all of them are gone. Never fails. */
export async function purgeOrphanMedia(): Promise<boolean> {
  let orphans: string[];
  let paths: string[];
  try {
    const waiting = await textsInOutboxes(); // first, because what is sent meanwhile leaves its outbox
    orphans = (await ask(supabase.rpc('my_orphan_uploads'))).map(({ path }) => path);
    paths = orphans.filter((path) => !waiting.has(path) && !waiting.has(path.replace(/\.thumb\.jpg$/, '')));
  } catch (error) {
    report(error, 'media.orphans.list');
    return false;
  }
  const isDone = await purge('media', paths).catch(reported('media.orphans.remove'));
  return isDone === true && orphans.length < ORPHANS_PAGE;
}

/** Every text in the stored outboxes, among them all the files they name. Fails when one can't be read. */
async function textsInOutboxes(): Promise<Set<string>> {
  const texts = new Set<string>();
  for (const outbox of await readStoredOutboxes()) {
    const items: unknown = JSON.parse(outbox, (_, value: unknown) => {
      if (typeof value === 'string') texts.add(value);
      return value;
    });
    if (!Array.isArray(items)) throw new Error('A stored outbox is no list.');
  }
  return texts;
}
