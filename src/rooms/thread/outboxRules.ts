import { errorKind } from '@/backend/client/humanError';
import { type ChatOutboxItem, kindOf } from '@/backend/models/chatOutboxItem';
import { backoffMs, isDue, MAX_TRIES } from '@/backoff';

/** Whether an attempt failed for want of a connection or a session, so that any other message would fail as well. */
export const isUnreachable = (error: unknown): boolean =>
  ['offline', 'rate-limited', 'session'].includes(errorKind(error));

/** The item as it is while a send of it starts or runs. */
export function inFlight(item: ChatOutboxItem): ChatOutboxItem {
  const going: ChatOutboxItem = { ...item, state: 'sending' };
  delete going.nextAt;
  delete going.yields;
  delete going.progress;
  return going;
}

/** The item after an attempt that failed. `online` is null while it isn't known; only false is no fault of the item. */
export function afterFailure(item: ChatOutboxItem, now: number, online: boolean | null): ChatOutboxItem {
  const idle = inFlight(item);
  if (item.refused) return { ...idle, state: 'failed' };
  if (online === false) return { ...idle, nextAt: Infinity };
  const tries = (item.tries ?? 0) + 1;
  return tries < MAX_TRIES ? { ...idle, tries, nextAt: now + backoffMs(tries) } : { ...idle, state: 'failed', tries };
}

/** Whether it may be tried again without the user, who can only drop one that was refused. */
const autoSendable = ({ refused }: ChatOutboxItem): boolean => !refused;

/** Makes everything due that waits or was given up. The same list when nothing was. */
export function freshRound(items: readonly ChatOutboxItem[], now: number): readonly ChatOutboxItem[] {
  const waits = (item: ChatOutboxItem) => autoSendable(item) && (item.state === 'failed' || item.nextAt !== undefined);
  if (!items.some(waits)) return items;
  return items.map((item) => (waits(item) ? { ...inFlight(item), tries: 0, nextAt: now } : item));
}

const isText = (item: ChatOutboxItem) => kindOf(item) === 'text' && !item.discarded;
const isGoing = (item: ChatOutboxItem) => item.state === 'sending' && autoSendable(item);

/**
 * What to start now, given what is under way. Texts go one at a time, so that they arrive in the order in which they
 * were written, which is the list's, whatever the phone's clock said: one that waits for the connection holds up those
 * behind it. Everything else goes beside them.
 */
export function dueNow(
  items: readonly ChatOutboxItem[],
  underWay: ReadonlySet<string>,
  now: number,
  online: boolean | null,
): ChatOutboxItem[] {
  const isReady = ({ nextAt, tries = 0 }: ChatOutboxItem) =>
    nextAt === undefined || (isDue(nextAt, now, tries) && online !== false);
  const going = items.filter(isGoing);
  const idle = going.filter(({ localId }) => !underWay.has(localId));
  const others = idle.filter((item) => !isText(item) && isReady(item));
  const texts = going.filter(isText);
  if (texts.some(({ localId }) => underWay.has(localId))) return others;
  const first = texts.find((text) => isReady(text) || !text.yields);
  return first && isReady(first) ? [first, ...others] : others;
}

/** When the next item becomes due; null when none waits for a time. */
export function nextWake(items: readonly ChatOutboxItem[], now: number): number | null {
  const times = items.filter(isGoing).map(({ nextAt }) => nextAt ?? Infinity);
  const next = Math.min(...times.filter((time) => time > now));
  return next === Infinity ? null : next;
}
