import type { WatchItem } from '../watch';

/** Of a film that somebody let run this long ago, nobody knows how far it came. */
const STALE_MS = 21_600_000;

type Stored = { position: number; paused: boolean; updatedAt: number; duration: number | null };

/** Where a stored session stands by now, in seconds. The time is the backend's. */
export function sessionAt({ position, paused, updatedAt, duration }: Stored, nowMs: number): number {
  const start = Math.max(0, position);
  const elapsed = nowMs - updatedAt;
  if (paused || !(elapsed > 0 && elapsed <= STALE_MS)) return start;
  const now = start + elapsed / 1000;
  return duration ? Math.min(now, duration) : now;
}

/** How well an item can be kept in step. */
type WatchSupport = 'full' | 'partial' | 'none';

/** `video` is whether a page holds one, null while it hasn't said. */
export function watchSupport(item: WatchItem | null, { video }: { video: boolean | null }): WatchSupport | null {
  if (!item) return null;
  if (item.source !== 'page') return 'full';
  return video === null ? null : video ? 'partial' : 'none';
}

/** `who` is "everyone" or "both of you". */
export function supportLine(support: WatchSupport | null, who: string): string | null {
  switch (support) {
    case 'full':
      return `Plays on each phone, in step for ${who}.`;
    case 'partial':
      return `Plays on each phone. Play, pause and skip keep ${who} in step.`;
    case 'none':
      return "This page can't be watched together. Share your screen instead.";
    default:
      return null;
  }
}
