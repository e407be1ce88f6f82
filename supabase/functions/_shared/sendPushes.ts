/*
 * Claims the pushes that are due, sends them all at once and reports the outcomes to the database.
 * Photo paths are swapped for signed addresses before sending.
 */
import type { SupabaseClient } from 'jsr:@supabase/supabase-js@2';
import type { Outcome, Push, PushService } from './pushService.ts';
import { ask } from './serve.ts';

const PHOTO_SECONDS = 3600;

/** Sends what is due, of one batch or all. Answers how many phones it reached. */
export async function sendPushes(database: SupabaseClient, send: PushService, batch: string | null): Promise<number> {
  const due = await ask<Push[]>(database, 'claim_pushes', { p_batch: batch });
  if (due.length === 0) return 0;
  const photos = await photoAddresses(database, due);
  const outcomes = await Promise.all(
    due.map((push) => {
      // The path is taken out first, so a photo without an address is left out and the push still
      // goes.
      const { photo, ...data } = push.data;
      const address = photo && photos.get(photo);
      return send({ ...push, data: address ? { ...data, photo: address } : data });
    }),
  );
  const having = (wanted: Outcome) => due.filter((_, index) => outcomes[index] === wanted);
  const later = new Set(having('later').map(({ id }) => id));
  const reached = new Set(having('sent').map(({ id }) => id));
  // An id may stand for several phones. Sent and later is done, so nobody is rung twice; gone and
  // later stays open; gone and refused is done.
  const done = due.map(({ id }) => id).filter((id) => reached.has(id) || !later.has(id));
  await ask(database, 'finish_pushes', {
    p_sent: [...new Set(done)],
    p_dead_tokens: having('gone').map(({ token }) => token),
  });
  return having('sent').length;
}

/** A caller's photo travels as an address that can be opened for a while. */
async function photoAddresses(database: SupabaseClient, pushes: Push[]): Promise<Map<string, string>> {
  const paths = [...new Set(pushes.flatMap(({ data }) => data.photo ?? []))];
  if (paths.length === 0) return new Map();
  // When signing fails, `data` is null and the map is empty.
  const { data } = await database.storage.from('avatars').createSignedUrls(paths, PHOTO_SECONDS);
  return new Map(data?.flatMap(({ path, signedUrl }) => (path && signedUrl ? [[path, signedUrl]] : [])));
}
