/*
 * Turns the backend's unread summary into rows that the app can rely on, whatever types the fields
 * arrive in. Rows that the phone kept take the same path: their names are mapped back to the
 * backend's, so toUnreadRow checks both. Stored rows then lose an expired last message, and those
 * without a room are dropped.
 */
import { listOf, looseNumber, looseText, oneOf, type RawAnswer } from './fields';
import { LONGEST_BODY } from './message';
import { timeOf } from './time';

const BADGES = ['chats', 'groups', 'couples'] as const;
export type Badge = (typeof BADGES)[number];

/** What is unread in a room, and what was said last. */
export type UnreadRow = {
  /**
   * Empty when the answer had no usable id; readUnreadRows filters such rows out, toUnreadRow
   * doesn't.
   */
  roomId: string;
  unread: number;
  lastId: string | null;
  lastAt: string | null;
  lastKind: string | null;
  /**
   * Unlike the other texts, an empty one stays empty here and doesn't become null.
   */
  lastBody: string | null;
  lastMine: boolean;
  /**
   * With null here, withoutExpired compares NaN, which is never due, so the row stays whole.
   */
  lastExpiresAt: string | null;
  readUptoAt: string | null;
  kind: string | null;
  badge: Badge | null;
};

export function toUnreadRow(row: RawAnswer<'my_unread_rooms'>): UnreadRow {
  return {
    roomId: looseText(row.room_id) ?? '',
    unread: looseNumber(row.unread) ?? 0,
    lastId: looseText(row.last_id) || null,
    lastAt: looseText(row.last_at) || null,
    lastKind: looseText(row.last_kind) || null,
    lastBody: looseText(row.last_body, LONGEST_BODY),
    lastMine: row.last_mine === true,
    lastExpiresAt: looseText(row.last_expires_at) || null,
    readUptoAt: looseText(row.read_upto_at) || null,
    kind: looseText(row.kind) || null,
    badge: oneOf(BADGES, row.badge),
  };
}

/** The row without what was said last, once that has expired. */
export const withoutExpired = (row: UnreadRow): UnreadRow =>
  timeOf(row.lastExpiresAt) <= Date.now() ? { ...row, lastKind: null, lastBody: null } : row;

/** The same rows as the phone has kept them, perhaps by another version of the app. */
export const readUnreadRows = (stored: unknown): UnreadRow[] =>
  listOf(stored)
    .map((row) => Object(row) as { readonly [Field in keyof UnreadRow]?: unknown })
    .map((row) =>
      toUnreadRow({
        room_id: row.roomId,
        unread: row.unread,
        last_id: row.lastId,
        last_at: row.lastAt,
        last_kind: row.lastKind,
        last_body: row.lastBody,
        last_mine: row.lastMine,
        last_expires_at: row.lastExpiresAt,
        read_upto_at: row.readUptoAt,
        kind: row.kind,
        badge: row.badge,
      }),
    )
    .map(withoutExpired)
    .filter(({ roomId }) => roomId);
