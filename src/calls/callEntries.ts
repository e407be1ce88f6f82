import type { CallLog } from '@/backend/models/callLog';
import type { CallView } from './callView';
import { compareIds } from '@/backend/models/cursor';
import { microsOf } from '@/backend/models/time';

/** One call of the call history. `id` is the message that records it. */
export type CallEntry = { id: string; roomId: string; log: CallLog };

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
