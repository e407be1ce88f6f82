import { compareIds } from './cursor';
import type { Message } from './message';
import { microsOf } from './time';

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

/**
 * The messages by id of each list that came out of a merge, and so holds every id once, in order. That is why nobody may
 * change such a list. The next merge takes the index over: building one costs more than the merge itself.
 */
const indexes = new WeakMap<readonly Message[], Map<string, Message>>();

function indexed(window: readonly Message[]): [readonly Message[], Map<string, Message>] {
  const held = indexes.get(window);
  if (held) return [window, held];
  const byId = new Map(window.map((message) => [message.id, message]));
  const list = [...byId.values()].sort(compareMessages);
  indexes.set(list, byId);
  return [list, byId];
}

function handOn(from: readonly Message[], to: readonly Message[], byId: Map<string, Message>) {
  indexes.delete(from);
  indexes.set(to, byId);
  return to;
}

/**
 * The window with what has newly been read, in order. A message that has not changed stays the same object, and with
 * nothing new so does the list.
 */
export function mergeMessages(window: readonly Message[], incoming: readonly Message[]): readonly Message[] {
  if (incoming.length === 0) return window;
  const [list, byId] = indexed(window);
  const changed = new Map<string, Message>();
  for (const copy of incoming) {
    const held = changed.get(copy.id) ?? byId.get(copy.id);
    const next = held ? renewed(held, copy) : copy;
    if (next !== held) changed.set(copy.id, next);
  }
  if (changed.size === 0) return list;

  const inPlace: [number, Message][] = [];
  const moved = new Set<string>();
  const fresh: Message[] = [];
  for (const message of changed.values()) {
    const held = byId.get(message.id);
    if (held && compareMessages(held, message) === 0) {
      inPlace.push([placeIn(list, held), message]);
      continue;
    }
    if (held) moved.add(message.id);
    fresh.push(message);
  }
  let others = list;
  if (inPlace.length > 0) {
    const copy = list.slice();
    for (const [place, message] of inPlace) copy[place] = message;
    others = copy;
  }
  if (moved.size > 0) others = others.filter(({ id }) => !moved.has(id));
  for (const message of changed.values()) byId.set(message.id, message);
  return handOn(list, interleave(others, fresh.sort(compareMessages)), byId);
}

/** The message of a merged window that has the id. */
export const findMessage = (window: readonly Message[], id: string): Message | undefined => indexed(window)[1].get(id);

/** The window without these messages; the same list when it holds none of them. */
export function dropMessages(window: readonly Message[], gone: ReadonlySet<string>): readonly Message[] {
  const [list, byId] = indexed(window);
  const left = [...gone].some((id) => byId.has(id)) ? list.filter(({ id }) => !gone.has(id)) : list;
  if (left === list) return list;
  for (const id of gone) byId.delete(id);
  return handOn(list, left, byId);
}

function renewed(held: Message, copy: Message): Message {
  if (held.deletedAt && !copy.deletedAt) return held; // no message comes back, so the copy is an old one
  // A copy that was read without the expiry column doesn't undo an expiry already known.
  const next = held.expiresAt && copy.expiresAt === undefined ? { ...copy, expiresAt: held.expiresAt } : copy;
  return JSON.stringify(next) === JSON.stringify(held) ? held : next;
}

/** Copies a long list once, and sorts only where the two overlap: most messages are the newest, or older than all. */
function interleave(others: readonly Message[], fresh: readonly Message[]): readonly Message[] {
  const [first, last] = [fresh[0], fresh.at(-1)];
  if (!first || !last) return others;
  const [from, to] = [placeIn(others, first), placeIn(others, last)];
  const before = from === others.length ? others : others.slice(0, from);
  const among = from === to ? fresh : others.slice(from, to).concat(fresh).sort(compareMessages);
  return before.concat(among, to === 0 ? others : others.slice(to));
}

/** Where a message belongs among those in order; found by halves, because a long window is merged at every arrival. */
export function placeIn(messages: readonly Message[], message: Message): number {
  let [low, high] = [0, messages.length];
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
    const time = microsOf(createdAt);
    if (time > latestTime) [latest, latestTime] = [createdAt, time];
  }
  return latest;
}
