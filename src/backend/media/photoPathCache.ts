import { createListeners } from '@/listeners';

export const PATH_TTL_MS = 300_000;
/** People asked for in one request. */
const PATH_BATCH = 100;

/** By user ids; null for who has no photo. */
export type PhotoPaths = Record<string, string | null>;

type Options = {
  ttlMs?: number;
  now?: () => number;
  /** Runs the loading later, but soon: what is asked for until then comes along. */
  schedule?: (flush: () => void) => void;
  onError?: (error: unknown) => void;
};

/** Knows where people's photos lie. Learns it in batches. */
export function createPhotoPathCache(load: (ids: string[]) => Promise<PhotoPaths>, options: Options = {}) {
  const { ttlMs = PATH_TTL_MS, now = Date.now, schedule = queueMicrotask, onError } = options;
  const known = new Map<string, { path: string | null; at: number }>();
  const underWay = new Set<string>();
  const changes = createListeners();
  let pending = new Set<string>();
  let isScheduled = false;

  const isFresh = (id: string) => now() - (known.get(id)?.at ?? -Infinity) < ttlMs;
  const isWanted = (id: string) => id !== '' && !isFresh(id) && !underWay.has(id);

  function flush() {
    isScheduled = false;
    const ids = [...pending].filter(isWanted);
    pending = new Set();
    for (let from = 0; from < ids.length; from += PATH_BATCH) void loadBatch(ids.slice(from, from + PATH_BATCH));
  }

  async function loadBatch(ids: string[]) {
    for (const id of ids) underWay.add(id);
    try {
      const paths = await load(ids);
      const at = now();
      // Who is fresh by now was learnt elsewhere while this was asked, as with a photo just changed.
      for (const id of ids.filter((asked) => !isFresh(asked))) known.set(id, { path: paths[id] ?? null, at });
      changes.tell();
    } catch (error) {
      onError?.(error);
    } finally {
      for (const id of ids) underWay.delete(id);
    }
  }

  return {
    /** What was last known of a person, however old; undefined when nothing is. */
    peek: (id: string): string | null | undefined => known.get(id)?.path,
    request(ids: readonly string[]): void {
      const wanted = ids.filter(isWanted);
      for (const id of wanted) pending.add(id);
      if (wanted.length === 0 || isScheduled) return;
      isScheduled = true;
      schedule(flush);
    },
    /** Takes over what was learnt elsewhere. */
    prime(paths: PhotoPaths): void {
      const all = Object.entries(paths);
      const isNews = all.some(([id, path]) => known.get(id)?.path !== path);
      const at = now();
      for (const [id, path] of all) known.set(id, { path, at });
      if (isNews) changes.tell();
    },
    subscribe: changes.add,
  };
}
