import type { SignedMedia } from '@/backend/media/signedAddresses';

/** A signed address is renewed this long before it runs out. */
export const RENEW_BEFORE_MS = 120_000;
/** A file that the store refused is asked for again after this long. */
const REFUSED_FOR_MS = 600_000;

/** Without an address when the store refused the file. */
export type SignedEntry = { url: string | null; until: number };
type Entries = ReadonlyMap<string, SignedEntry>;

/** The paths that need an address now, each once. */
export const dueForSigning = (paths: readonly string[], entries: Entries, now: number): string[] =>
  [...new Set(paths)].filter((path) => (entries.get(path)?.until ?? 0) - RENEW_BEFORE_MS <= now);

/** What to remember of an answer; null when it failed, so that it is asked for again. */
export function signedEntry(answer: SignedMedia, now: number): SignedEntry | null {
  if (answer === 'failed') return null;
  return answer === 'refused' ? { url: null, until: now + REFUSED_FOR_MS } : answer;
}

export const urlsOf = (entries: Entries): Map<string, string | null> =>
  new Map([...entries].map(([path, { url }]) => [path, url]));
