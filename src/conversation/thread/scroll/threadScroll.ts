import type { Message } from '@/backend/models/message';
import { countsForMe, firstUnreadAtOpen, newestMarkable, shouldMark } from '@/rooms/unread/newMessages';
import { follow, type FollowCause, pinnedAfterScroll, type ScrollMetrics } from '../following';
import { JUMP_LINE, JUMP_PAGE_LIMIT, jumpTarget } from '../quotedMessage';

/** How far from its very end the list still follows it. */
export const END_SLACK = 78;
/** Where a message stands that was looked for, below the top of the list. */
const LOOKED_FOR = 52;
/** Where the first new message stands. */
const DIVIDER = 22;

/** What the chat holds, and who looks at it. */
export type ChatView = {
  messages: readonly Message[];
  me: string | null;
  myMemberId: string | null;
  /** The backend's first page is there, or can't be had now, and so is what decides on the divider. */
  isReady: boolean;
  unread: { unread: number; readUptoAt: string | null } | undefined;
  hasOlder: boolean;
  loadingOlder: boolean;
  /** The chat is in front, and the app is too. */
  isSeen: boolean;
};

/** Where a tap on a quote leads. */
type Jump = {
  id: string;
  pages: number;
  /** The oldest message when a page was asked for, until that is answered. */
  asked: string | null;
};

type ScrollState = {
  view: ChatView | null;
  /** The list follows its end. */
  pinned: boolean;
  /** Something new stands below. */
  pill: boolean;
  /** What others wrote while the user was reading further up, oldest first. */
  unseen: readonly string[];
  /** Where "new messages" stands. */
  divider: { id: string; count: number } | null;
  /** The messages that were there before; null until the chat has opened. */
  known: ReadonlySet<string> | null;
  markedId: string | null;
  jump: Jump | null;
  /** A message that the chat was opened at, until it has been shown. */
  focus: string | null;
};

export type ScrollEvent =
  | { type: 'chat'; view: ChatView }
  | { type: 'sent' | 'resized' | 'paged' }
  /** `seen` is how many of the unseen ones stand above the bottom of what is visible. */
  | { type: 'scrolled'; byUser: boolean; metrics: ScrollMetrics; seen: number }
  | { type: 'jump'; id: string }
  /** `toDivider` when that stands further up than the end. */
  | { type: 'latest'; toDivider: boolean };

/** Where the list goes. A message then stands so far `below` its upper edge. */
export type ScrollMove =
  | { do: 'toEnd'; animated: boolean }
  | { do: 'toMessage'; id: string; below: number; animated: boolean; flash: boolean };

export type ScrollEffect =
  | ScrollMove
  /** Ask for older messages; a jump waits for the answer. */
  | { do: 'older' | 'olderForJump' }
  | { do: 'markRead'; id: string }
  | { do: 'clearNotifications' }
  | { do: 'say'; text: string }
  | { do: 'heardFrom'; userId: string };

export const opening = (focus: string | null): ScrollState => ({
  view: null,
  pinned: focus === null,
  pill: false,
  unseen: [],
  divider: null,
  known: null,
  markedId: null,
  jump: null,
  focus,
});

/** Where a chat's list moves, what counts as new in it, and what as read. */
export function threadScroll(before: ScrollState, event: ScrollEvent): [next: ScrollState, effects: ScrollEffect[]] {
  const state = { ...before };
  const effects: ScrollEffect[] = [];

  function followed(cause: FollowCause, animated: boolean) {
    const { scroll, pinned, pill } = follow(cause, state.pinned);
    state.pinned = pinned;
    state.pill = pill || (state.pill && !pinned);
    if (scroll) effects.push({ do: 'toEnd', animated });
  }

  function toMessage(id: string, below: number, animated: boolean, flash = false) {
    effects.push({ do: 'toMessage', id, below, animated, flash });
  }

  /** What has gone can't be seen any more, and a list that was emptied is at its end. */
  function losses({ messages, me, myMemberId }: ChatView) {
    if (messages.length === 0) [state.pinned, state.pill] = [true, false];
    if (state.unseen.length === 0) return;
    const news = new Set(messages.filter((message) => countsForMe(message, myMemberId, me)).map(({ id }) => id));
    state.unseen = state.unseen.filter((id) => news.has(id));
  }

  /** What has come at the end of the list since it was drawn last. */
  function arrivals({ messages, me, myMemberId }: ChatView) {
    const { known } = state;
    if (!known) return;
    if (messages.every(({ id }) => known.has(id))) return;
    state.known = withIds(known, messages);
    const first = messages.findIndex(({ id }) => known.has(id)); // older pages stand before it
    const arrived = messages.slice(Math.max(0, first)).filter(({ id }) => !known.has(id));
    const newest = arrived.at(-1);
    if (!newest) return;
    const isMine = newest.senderMemberId === myMemberId;
    if (!isMine && newest.senderUserId) effects.push({ do: 'heardFrom', userId: newest.senderUserId });
    followed(isMine ? 'resized' : 'arrived', true);
    if (state.pinned) return;
    const news = arrived.filter((message) => countsForMe(message, myMemberId, me)).map(({ id }) => id);
    const [firstNew] = news;
    if (firstNew === undefined) return;
    const { divider, unseen } = state;
    if (unseen.length === 0) state.divider = { id: firstNew, count: news.length };
    else {
      const start = divider ?? { id: unseen[0] ?? firstNew, count: unseen.length };
      state.divider = { ...start, count: start.count + news.length };
    }
    state.unseen = [...unseen, ...news];
  }

  function open({ messages, me, myMemberId, unread }: ChatView) {
    state.known = withIds(new Set(), messages);
    state.divider = firstUnreadAtOpen(messages, unread?.unread ?? 0, unread?.readUptoAt, myMemberId, me);
  }

  function showFocus({ messages, isReady, hasOlder }: ChatView) {
    const { focus } = state;
    if (focus === null) return;
    if (messages.some(({ id }) => id === focus)) {
      state.focus = null;
      toMessage(focus, LOOKED_FOR, false);
    } else if (isReady) {
      state.focus = null;
      state.pinned = true;
      effects.push({ do: 'toEnd', animated: false });
      if (hasOlder) state.jump = { id: focus, pages: 0, asked: null }; // a search can lead to what was said long ago
    }
  }

  function stepJump({ messages, hasOlder, loadingOlder }: ChatView) {
    const { jump } = state;
    if (!jump || jump.asked !== null) return;
    const target = jumpTarget(messages, jump.id, hasOlder);
    if (target === 'older') {
      if (loadingOlder) return;
      if (jump.pages === JUMP_PAGE_LIMIT) return giveUp('lost');
      state.jump = { ...jump, pages: jump.pages + 1, asked: messages[0]?.id ?? '' };
      effects.push({ do: 'olderForJump' });
    } else if (target === 'here') {
      state.jump = null;
      state.pinned = false;
      toMessage(jump.id, LOOKED_FOR, true, true);
    } else {
      giveUp(target);
    }
  }

  function giveUp(why: keyof typeof JUMP_LINE) {
    state.jump = null;
    effects.push({ do: 'say', text: JUMP_LINE[why] });
  }

  /** The end has been seen, so the room has been read. */
  function markRead({ messages, isSeen }: ChatView) {
    const newestId = newestMarkable(messages);
    const { markedId, pinned, known } = state;
    if (!known || newestId === null) return;
    if (!shouldMark({ newestId, markedId, atEnd: pinned, active: isSeen, appActive: isSeen })) return;
    state.markedId = newestId;
    state.unseen = [];
    effects.push({ do: 'markRead', id: newestId }, { do: 'clearNotifications' });
  }

  switch (event.type) {
    case 'chat':
      state.view = event.view;
      if (state.known) {
        losses(event.view);
        arrivals(event.view);
      } else if (event.view.isReady) {
        open(event.view);
      }
      showFocus(event.view);
      stepJump(event.view);
      break;
    case 'sent':
      followed('sent', true);
      break;
    case 'resized':
      followed('resized', false);
      break;
    case 'scrolled': {
      const { byUser, metrics, seen } = event;
      state.pinned = pinnedAfterScroll(state.pinned, byUser, metrics);
      if (state.pinned) {
        state.pill = false;
        break;
      }
      if (metrics.offset < metrics.viewport && state.view?.hasOlder) effects.push({ do: 'older' });
      const last = state.unseen[seen - 1];
      if (last === undefined || !state.view?.isSeen) break;
      state.unseen = state.unseen.slice(seen);
      effects.push({ do: 'markRead', id: last });
      break;
    }
    case 'jump':
      state.jump = { id: event.id, pages: 0, asked: null };
      if (state.view) stepJump(state.view);
      break;
    case 'paged': {
      const { jump, view } = state;
      if (!jump || !view) break;
      const hasFailed = jump.asked === (view.messages[0]?.id ?? '') && view.hasOlder;
      state.jump = { ...jump, asked: null };
      if (hasFailed) giveUp('lost');
      else stepJump(view);
      break;
    }
    case 'latest':
      state.pill = false;
      if (event.toDivider && state.divider && state.unseen.length > 0) {
        toMessage(state.divider.id, DIVIDER, true);
      } else {
        state.pinned = true;
        effects.push({ do: 'toEnd', animated: true });
      }
  }
  if (state.view) markRead(state.view);
  return [state, effects];
}

const withIds = (known: ReadonlySet<string>, messages: readonly Message[]): ReadonlySet<string> =>
  new Set([...known, ...messages.map(({ id }) => id)]);

/** Whether a press on "latest" leads to the first new message, which stands at `top`, and not to the end. */
export const isAboveEnd = (top: number, { content, viewport }: ScrollMetrics): boolean => top < content - viewport - 26;
