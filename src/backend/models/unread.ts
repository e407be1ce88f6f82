import { amountIn, wordsIn, type Raw, type RawAnswer } from './columns';
import { oneOf } from './fields';
import { LONGEST_BODY } from './message';

const BADGES = ['chats', 'groups', 'couples'] as const;
export type Badge = (typeof BADGES)[number];

/** What is unread in a room, and what was said last. */
export type UnreadRow = {
  roomId: string;
  unread: number;
  lastId: string | null;
  lastAt: string | null;
  lastKind: string | null;
  lastBody: string | null;
  lastMine: boolean;
  readUptoAt: string | null;
  kind: string | null;
  badge: Badge | null;
};

/** The user's own choices for one chat. Not available when the backend lacks them. */
export type ChatPrefs = { muted: boolean; clearedBefore: string | null; available: boolean };

export function toUnreadRow(row: RawAnswer<'my_unread_rooms'>): UnreadRow {
  return {
    roomId: wordsIn(row.room_id) ?? '',
    unread: amountIn(row.unread) ?? 0,
    lastId: wordsIn(row.last_id) || null,
    lastAt: wordsIn(row.last_at) || null,
    lastKind: wordsIn(row.last_kind) || null,
    lastBody: wordsIn(row.last_body, LONGEST_BODY),
    lastMine: row.last_mine === true,
    readUptoAt: wordsIn(row.read_upto_at) || null,
    kind: wordsIn(row.kind) || null,
    badge: oneOf(BADGES, row.badge),
  };
}

/** The choices for a chat; it has no row until the first is made. */
export const toChatPrefs = (row: Raw<'chat_prefs'> | null): ChatPrefs => ({
  muted: row?.muted === true,
  clearedBefore: wordsIn(row?.cleared_before) || null,
  available: true,
});
