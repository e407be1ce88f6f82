import { supabase } from '@/backend/client/supabase';
import { createOwnedStore } from '@/backend/data/owner';

/** Where files are stored, by what they are for. All are private. */
export type Bucket = 'avatars' | 'media' | 'moments' | 'stickers';

/** Where a file can be fetched, and until when that address is used. */
export type SignedMedia = { url: string; until: number; headers?: Record<string, string> } | 'refused' | 'failed';

const LIFETIME_S = 3_600;
/** Shorter than the lifetime, so that what is shown still has time to load. */
const USED_MS = 3_300_000;

/** The files of one bucket that were asked for in one piece of work, as by a list that appears: one request. */
type Batch = { paths: string[]; answers: Promise<Map<string, SignedMedia>> };

/** What one account was given, by bucket and path. An answer that comes after it left finds nobody who wants it. */
export const addresses = createOwnedStore(() => ({
  signed: new Map<string, { url: string; until: number }>(),
  underWay: new Map<string, Promise<SignedMedia>>(),
  gathering: new Map<Bucket, Batch>(),
}));

export const forgetAddress = (bucket: Bucket, path: string): void =>
  void addresses.get().signed.delete(`${bucket}/${path}`);

/** The address that a file has already, if it can still be used. */
export function heldAddress(bucket: Bucket, path: string | null | undefined) {
  const held = path ? addresses.get().signed.get(`${bucket}/${path}`) : undefined;
  const left = held ? held.until - Date.now() : 0;
  return held && left > 0 && left <= USED_MS ? held : null; // more is left when the phone's clock was set back
}

/**
 * Where a private file can be fetched for about an hour. `fresh` asks for a new address though there is one. Never
 * fails: "refused" is final, after "failed" it is worth trying again.
 */
export async function signMedia(bucket: Bucket, path: string, { fresh = false } = {}): Promise<SignedMedia> {
  const held = fresh ? null : heldAddress(bucket, path);
  if (held) return held;
  const account = addresses.get();
  const key = `${bucket}/${path}`;
  let answer = account.underWay.get(key);
  if (!answer) {
    answer = signInBatch(bucket, path).finally(() => account.underWay.delete(key));
    account.underWay.set(key, answer);
  }
  const signed = await answer;
  if (account !== addresses.get()) return 'failed'; // it was meant for somebody who has left
  if (typeof signed === 'object') account.signed.set(key, signed);
  if (signed === 'refused') account.signed.delete(key);
  return signed;
}

export async function signedUrl(bucket: Bucket, path: string): Promise<string | null> {
  const signed = await signMedia(bucket, path);
  return typeof signed === 'object' ? signed.url : null;
}

async function signInBatch(bucket: Bucket, path: string): Promise<SignedMedia> {
  const { gathering } = addresses.get();
  let batch = gathering.get(bucket);
  if (!batch) {
    const paths: string[] = [];
    const answers = Promise.resolve().then(() => {
      gathering.delete(bucket);
      return signAll(bucket, paths);
    });
    batch = { paths, answers };
    gathering.set(bucket, batch);
  }
  batch.paths.push(path);
  return (await batch.answers).get(path) ?? 'failed';
}

/** Only a file's own line in the answer refuses it. A request that fails as a whole says nothing about any file. */
async function signAll(bucket: Bucket, paths: string[]): Promise<Map<string, SignedMedia>> {
  const all = (answer: SignedMedia) => new Map(paths.map((path) => [path, answer]));
  try {
    const { data, error } = await supabase.storage.from(bucket).createSignedUrls(paths, LIFETIME_S);
    if (error) return all('failed');
    const until = Date.now() + USED_MS;
    return new Map(data.map(({ path, signedUrl: url }) => [path ?? '', url ? { url, until } : 'refused']));
  } catch {
    return all('failed');
  }
}
