import { pushService } from '../_shared/pushService.ts';
import { sendPushes } from '../_shared/sendPushes.ts';
import { ask, asService, Refusal, serveJson, text } from '../_shared/serve.ts';

const PAGE = 500;
const MOST_PAGES = 20;

type File = { bucket: string; path: string };

/** What a scheduler calls every minute, with the secret `TIDY_SECRET` in the header `x-tidy-secret`. */
serveJson(async ({ headers }) => {
  const secret = Deno.env.get('TIDY_SECRET');
  if (!secret || !(await areEqual(secret, text(headers.get('x-tidy-secret'))))) throw new Refusal(401, 'not_allowed');
  const database = asService();
  await ask(database, 'sweep');
  const send = pushService();
  const sent = send ? await sendPushes(database, send, null) : 0;
  let removed = 0;
  for (let page = 0; page < MOST_PAGES; page++) {
    const files = await ask<File[]>(database, 'dead_files', { p_limit: PAGE });
    const gone = await removeFiles(files);
    removed += gone;
    if (files.length < PAGE || gone === 0) break;
  }
  return { sent, removed };

  async function removeFiles(files: File[]) {
    let count = 0;
    for (const bucket of new Set(files.map((file) => file.bucket))) {
      const paths = files.filter((file) => file.bucket === bucket).map(({ path }) => path);
      const { data, error } = await database.storage.from(bucket).remove(paths);
      if (error) throw error;
      count += data.length;
    }
    return count;
  }
});

/** Compares hashes, so that the time taken tells nothing about the secret. */
async function areEqual(one: string, other: string): Promise<boolean> {
  const hash = async (word: string) =>
    new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(word))).join();
  return (await hash(one)) === (await hash(other));
}
