import type { SupabaseClient } from 'jsr:@supabase/supabase-js@2';
import { pushService } from '../_shared/pushService.ts';
import { sendPushes } from '../_shared/sendPushes.ts';
import { ask, asService, Refusal, serveJson, text } from '../_shared/serve.ts';

const MOST_PAGES = 20;

type File = { bucket: string; path: string };

/**
 * What a scheduler calls every minute, with the secret `TIDY_SECRET` in the header `x-tidy-secret`. Answers how much was
 * sent and removed, null for what failed.
 */
serveJson(async ({ headers }) => {
  const secret = Deno.env.get('TIDY_SECRET');
  if (!secret || !(await areEqual(secret, text(headers.get('x-tidy-secret'))))) throw new Refusal(401, 'not_allowed');
  const database = asService();
  const send = pushService();
  const parts = (await attempt(() => ask<string[]>(database, 'sweep_parts'))) ?? [];
  for (const part of parts) await attempt(() => ask(database, 'sweep_part', { p_part: part }));
  const sent = send ? await attempt(() => inPages(() => sendPushes(database, send, null))) : 0;
  const removed = await attempt(() => inPages(() => removeDeadFiles(database)));
  return { sent, removed };
});

/** One part that fails must not keep the others from their work. */
async function attempt<T>(work: () => Promise<T>): Promise<T | null> {
  return work().catch((error: Error) => {
    console.error(error.message);
    return null;
  });
}

async function inPages(work: () => Promise<number>): Promise<number> {
  let total = 0;
  for (let page = 0; page < MOST_PAGES; page++) {
    const done = await work();
    if (done === 0) break;
    total += done;
  }
  return total;
}

async function removeDeadFiles(database: SupabaseClient): Promise<number> {
  const files = await ask<File[]>(database, 'dead_files');
  let count = 0;
  for (const bucket of new Set(files.map((file) => file.bucket))) {
    const paths = files.filter((file) => file.bucket === bucket).map(({ path }) => path);
    const { data, error } = await database.storage.from(bucket).remove(paths);
    if (error) throw error;
    count += data.length;
  }
  return count;
}

/** Compares hashes, so that the time taken tells nothing about the secret. */
async function areEqual(one: string, other: string): Promise<boolean> {
  const hash = async (word: string) =>
    new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(word))).join();
  return (await hash(one)) === (await hash(other));
}
