import type { CallLog } from '@/backend/models/callLog';
import type { CallView } from './callView';
import { compareIds } from '@/backend/models/cursor';
import { clockOf, microsOf, timeOf } from '@/backend/models/time';

/** One call of the call history. `id` is the message that records it. */
export type CallEntry = { id: string; roomId: string; log: CallLog };

const DAY_MS = 86_400_000;

/** When a call was, for the call history. Counts calendar days, not spans of 24 hours. */
export function callStamp(time: string, now: number): string {
  const clock = clockOf(time);
  const then = new Date(timeOf(time));
  const today = new Date(now);
  const days = Math.round((midnightOf(today) - midnightOf(then)) / DAY_MS); // a day can have 23 or 25 hours
  if (!(days > 0)) return clock;
  if (days === 1) return `yesterday ${clock}`;
  if (days < 7) return `${then.toLocaleDateString('en-GB', { weekday: 'long' })} ${clock}`;
  const month = then.toLocaleDateString('en-GB', { month: 'short' });
  const year = then.getFullYear() === today.getFullYear() ? '' : ` ${then.getFullYear()}`;
  return `${then.getDate()} ${month}${year} ${clock}`;
}

const midnightOf = (date: Date): number => new Date(date).setHours(0, 0, 0, 0);

/** One list of calls, newest first. An incoming call replaces the one that has its id. */
export function mergeCalls(current: readonly CallEntry[], incoming: readonly CallEntry[]): CallEntry[] {
  const calls = new Map([...current, ...incoming].map((entry) => [entry.id, entry]));
  return [...calls.values()]
    .map((entry) => ({ entry, at: microsOf(entry.log.startedAt) || 0 }))
    .sort((a, b) => b.at - a.at || compareIds(b.entry.id, a.entry.id))
    .map(({ entry }) => entry);
}

/**
 * The list once its first page has been read anew: older calls stay below it, unless it has moved on so far that some
 * between would be missing.
 */
export function withFirstPage(current: readonly CallEntry[], page: readonly CallEntry[]): CallEntry[] {
  if (!current.some(({ id }) => page.some((entry) => entry.id === id))) return [...page];
  const all = mergeCalls(current, page);
  return [...page, ...all.slice(all.findIndex(({ id }) => id === page.at(-1)?.id) + 1)];
}

/** Whether a call shows under a filter of the call history; one that isn't known shows all. */
export const inFilter = (view: Pick<CallView, 'missed' | 'outgoing'>, filter: string): boolean =>
  filter === 'missed' ? view.missed : filter === 'outgoing' ? view.outgoing : true;
