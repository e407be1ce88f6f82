/*
 * Reads an unknown value into a WatchEvent, or null. The sender is settled first; `here`, `relay`
 * and `react` then return early, and whatever is left needs a position before the switch looks at
 * its kind. Items and relay signals have readers of their own, whose null becomes the answer.
 */
import { numberOf, oneOf, textOf } from '@/backend/models/fields';
import type { WatchEvent, WatchReaction } from './watch';
import { asRelaySignal, isVersion } from './relaySignal';
import { asVideoItem } from './watchItem';

export const REACTIONS = ['❤️', '😂', '😮', '😢', '🔥', '👏'] as const satisfies WatchReaction[];

const LONGEST_NAME = 40;
const LONGEST_TITLE = 200;

/** What another member's phone says on a watch line; null when it is malformed. */
export function asWatchEvent(value: unknown): WatchEvent | null {
  // Object() turns null and undefined into an empty object, so reading a field can't throw.
  const fields = Object(value) as Record<string, unknown>;
  const by = textOf(fields.userId); // the server's word; a sender could name anybody
  if (by === null || typeof fields.name !== 'string') return null;
  const sender = { by, name: fields.name.slice(0, LONGEST_NAME) };
  const { kind, film } = fields;

  if (kind === 'here') {
    const more = {
      ...(fields.ask === true && { ask: true as const }),
      ...(fields.comes === true && { comes: true as const }),
    };
    return { kind, ...sender, alone: aloneOf(fields.alone), ...more };
  }
  if (kind === 'relay') {
    const signal = asRelaySignal(fields);
    return signal && { kind, ...sender, ...signal };
  }
  if (kind === 'react') {
    const e = oneOf(REACTIONS, fields.e);
    return e && { kind, ...sender, e };
  }

  const at = numberOf(fields.at);
  if (at === null || at < 0) return null;
  // False or an object, so version 0 still counts as one. Spreading false adds nothing: a play
  // with v -1 goes on without a version, while a tick is refused.
  const version = isVersion(fields.v) && { v: fields.v };
  switch (kind) {
    case 'play':
    case 'pause':
    case 'seek':
      return { kind, ...sender, at, ...version };
    case 'tick':
      return version && typeof fields.playing === 'boolean'
        ? { kind, ...sender, at, playing: fields.playing, ...version, ...(isVersion(film) && { film }) }
        : null;
    case 'load': {
      const item = asVideoItem(fields.item);
      return item && { kind, ...sender, item, at, ...version };
    }
    default:
      return null;
  }
}

/** What the sender watches without the others, if anything. */
function aloneOf(value: unknown) {
  const { title, at } = Object(value) as Record<string, unknown>;
  // Unlike the position of a play, this one has no lower bound: -1 passes.
  return typeof title === 'string' && typeof at === 'number' ? { title: title.slice(0, LONGEST_TITLE), at } : null;
}
