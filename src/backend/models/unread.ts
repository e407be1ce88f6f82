export type Badge = 'chats' | 'groups' | 'couples';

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
