import { compareIds } from './cursor';
import type { Message } from './message';
import { microsOf, timeOf } from './time';

/** Times already read. Every arrival merges the whole window, and messages are replaced, never changed. */
const known = new WeakMap<Message, number>();

/** Where a message stands in time, in microseconds: a call where it began, though its row came when it ended. */
function placeOf(message: Message): number {
  let place = known.get(message);
  if (place === undefined) {
    place = microsOf(message.call?.startedAt) || microsOf(message.createdAt) || 0;
    known.set(message, place);
  }
  return place;
}

/** The same in milliseconds; 0 when no time can be read. */
export const messageTime = (message: Message): number => Math.floor(placeOf(message) / 1000);

/** The one order of a room's messages: by time, then by id. */
export const compareMessages = (a: Message, b: Message): number => placeOf(a) - placeOf(b) || compareIds(a.id, b.id);

/** Windows that came out of a merge, and so hold each id once, in order. That is why nobody may change one. */
const merged = new WeakSet<readonly Message[]>();

/** The window with what has newly been read, in order. With nothing new it is the same list. */
export function mergeMessages(window: readonly Message[], incoming: readonly Message[]): readonly Message[] {
  if (incoming.length === 0) return window;
  const arrived = new Map<string, Message | null>(incoming.map(({ id }) => [id, null]));
  const others = inOrder(window).filter((held) => {
    if (!arrived.has(held.id)) return true;
    arrived.set(held.id, held);
    return false;
  });
  for (const copy of incoming) arrived.set(copy.id, keepingExpiry(arrived.get(copy.id), copy));
  const fresh = [...arrived.values()].filter((message) => message !== null).sort(compareMessages);
  const result = interleave(others, fresh);
  merged.add(result);
  return result;
}

function inOrder(window: readonly Message[]): readonly Message[] {
  if (merged.has(window)) return window;
  return [...new Map(window.map((message) => [message.id, message])).values()].sort(compareMessages);
}

/** A copy that was read without the expiry column doesn't undo an expiry already known. */
const keepingExpiry = (held: Message | null | undefined, copy: Message): Message =>
  held?.expiresAt && copy.expiresAt === undefined ? { ...copy, expiresAt: held.expiresAt } : copy;

function interleave(others: readonly Message[], fresh: readonly Message[]): Message[] {
  const result: Message[] = [];
  let from = 0;
  for (const message of fresh) {
    const to = placeIn(others, message, from);
    for (const held of others.slice(from, to)) result.push(held);
    result.push(message);
    from = to;
  }
  return result.concat(others.slice(from));
}

/** Where a message belongs among those in order; found by halves, because a long window is merged at every arrival. */
function placeIn(messages: readonly Message[], message: Message, from: number): number {
  let [low, high] = [from, messages.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    const held = messages[middle];
    if (held && compareMessages(held, message) < 0) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** The latest time at which one of the messages was written: what came since then is yet to be read. */
export function catchUpFrom(messages: readonly Message[]): string | null {
  let latest: string | null = null;
  let latestTime = -Infinity;
  for (const { createdAt } of messages) {
    const time = timeOf(createdAt);
    if (time > latestTime) [latest, latestTime] = [createdAt, time];
  }
  return latest;
}
