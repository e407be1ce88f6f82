import { compareCursor, cursorOf } from '@/backend/models/cursor';
import type { Message } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';

/** Whether a message is news to the user. */
export function countsForMe(
  { deletedAt, senderMemberId, senderUserId }: Pick<Message, 'deletedAt' | 'senderMemberId' | 'senderUserId'>,
  myMemberId: string | null | undefined,
  myUserId: string | null | undefined,
): boolean {
  if (deletedAt) return false;
  if (senderMemberId) return senderMemberId !== myMemberId;
  return senderUserId !== null && senderUserId !== myUserId;
}

/** Of the lines that nobody wrote, the backend counts as unread only a call that the user missed. */
const countsAsUnread = ({ kind, call }: Message, me: string | null | undefined): boolean =>
  kind !== 'system' || (call?.outcome === 'missed' && !call.cancelled && call.people.some((person) => person === me));

/** Where "new messages" stands in a chat that is opened with so many unread. */
export function firstUnreadAtOpen(
  messages: readonly Message[],
  count: number,
  readUptoAt: string | null | undefined,
  myMemberId: string | null | undefined,
  myUserId: string | null | undefined,
): { id: string; count: number } | null {
  if (count <= 0) return null;
  const readUpto = readUptoAt ? timeOf(readUptoAt) : -Infinity;
  const isNew = (message: Message) =>
    countsForMe(message, myMemberId, myUserId) &&
    countsAsUnread(message, myUserId) &&
    timeOf(message.createdAt) > readUpto;
  const first = messages.filter(isNew).slice(-count)[0];
  return first ? { id: first.id, count } : null;
}

type RowLayout = { y: number; height: number };

/** How many of the messages, from the first on, lie wholly above the bottom of what is visible. */
export function seenCount(
  ids: readonly string[],
  layouts: ReadonlyMap<string, RowLayout>,
  visibleBottom: number,
): number {
  const unseen = ids.findIndex((id) => {
    const row = layouts.get(id);
    return !row || row.y + row.height > visibleBottom;
  });
  return unseen === -1 ? ids.length : unseen;
}

/** The message up to which the user has read a room once its end is seen: the one that was written last. */
export function newestMarkable(messages: readonly Message[]): string | null {
  const ending = messages.findLast(({ call }) => !call);
  const ended = messages.filter(({ call }) => call); // each stands where it began, but was written when it was over
  const [newest] = (ending ? [ending, ...ended] : ended).map(cursorOf).sort((a, b) => compareCursor(b, a));
  return newest?.id ?? null;
}

type Reading = {
  newestId: string | null;
  /** Up to where the room was marked last. */
  markedId: string | null;
  atEnd: boolean;
  /** The chat is the screen in front, and the app is too. */
  active: boolean;
  appActive: boolean;
};

/** Whether the user has just read a room up to its newest message. */
export const shouldMark = ({ newestId, markedId, atEnd, active, appActive }: Reading): boolean =>
  newestId !== null && newestId !== markedId && atEnd && active && appActive;
