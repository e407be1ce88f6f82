import type { Message } from './message';
import { microsOf } from './time';

/** A place in a room's messages. A mark covers every message at or before it. */
export type Cursor = { at: string; id: string };

type Placed = Pick<Message, 'createdAt' | 'id'>;

export const cursorOf = (message: Placed): Cursor => ({ at: message.createdAt, id: message.id });

/** Negative when `a` comes first. One whose time can't be read comes before every other. */
export function compareCursor(a: Cursor, b: Cursor): number {
  const [first, second] = [placeOf(a), placeOf(b)];
  return first === second ? compareIds(a.id, b.id) : first < second ? -1 : 1;
}

function placeOf(cursor: Cursor): number {
  const micros = microsOf(cursor.at);
  return Number.isNaN(micros) ? -Infinity : micros;
}

/** By their characters, which is how the backend sorts them too. */
export const compareIds = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);

/** Whether a mark at the cursor covers the message. */
export const reached = (cursor: Cursor | null | undefined, message: Placed): boolean =>
  !!cursor && compareCursor(cursorOf(message), cursor) <= 0;

/** Where the oldest of the messages stands, of those whose time can be read. */
export function oldestCursor(messages: readonly Placed[]): Cursor | null {
  let oldest: Cursor | null = null;
  for (const cursor of messages.map(cursorOf)) {
    if (Number.isNaN(microsOf(cursor.at))) continue;
    if (!oldest || compareCursor(cursor, oldest) < 0) oldest = cursor;
  }
  return oldest;
}

/**
 * The backend's "or" filter for the rows strictly before the cursor, of those up to its time. It names no earlier time:
 * asked twice for what is older, Postgres expects next to nothing, and reads and sorts all that is left.
 */
export function beforeFilter(cursor: Cursor): string {
  const at = `"${cursor.at.replaceAll('"', '')}"`;
  return `created_at.neq.${at},id.lt.${cursor.id.replaceAll(/[^\da-f-]/gi, '')}`;
}

/** So many messages are read at once. */
export const MESSAGE_PAGE = 100;

/** Whether there may be older messages than a page that came with so many. */
export const mayHaveOlder = (count: number, pageSize = MESSAGE_PAGE): boolean => count >= pageSize;
