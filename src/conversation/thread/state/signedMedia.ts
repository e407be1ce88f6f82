import { reported } from '@/backend/client/report';
import type { SignedMedia } from '@/backend/media/signedAddresses';
import { createStore } from '@/store';
import { dueForSigning, type SignedEntry, signedEntry, urlsOf } from '../signing';

const EVERY_MS = 60_000;

/** Keeps the addresses of a chat's pictures and voice notes good for as long as it is open. */
export function createSignedMedia(sign: (path: string) => Promise<SignedMedia>) {
  const entries = new Map<string, SignedEntry>();
  const underWay = new Set<string>();
  /** By storage path; null for a file that the store refuses. */
  const urls = createStore<ReadonlyMap<string, string | null>>(new Map());
  let paths: readonly string[] = [];

  async function pass() {
    const due = dueForSigning(paths, entries, Date.now()).filter((path) => !underWay.has(path));
    if (due.length === 0) return;
    due.forEach((path) => underWay.add(path));
    const answers = await Promise.all(due.map(sign)).finally(() => due.forEach((path) => underWay.delete(path)));
    let isChanged = false;
    due.forEach((path, index) => {
      const entry = signedEntry(answers[index] ?? 'failed', Date.now());
      if (!entry) return;
      isChanged ||= entries.get(path)?.url !== entry.url;
      entries.set(path, entry);
    });
    if (isChanged) urls.set(urlsOf(entries));
  }

  const run = () => void pass().catch(reported('thread.media.sign'));

  return {
    urls,
    follow(next: readonly string[]) {
      paths = next;
      run();
    },
    start(): () => void {
      const beat = setInterval(run, EVERY_MS);
      return () => clearInterval(beat);
    },
  };
}
