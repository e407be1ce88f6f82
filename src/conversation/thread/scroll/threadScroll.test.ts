/*
 * Plays whole visits to a chat against `threadScroll`, without a list or a screen. The helper
 * keeps the state and the view between calls, so the steps of a test build on one another and
 * their order matters. What comes back from a step are the effects of that step alone, while the
 * state tells what has added up since the opening.
 */
import { expect, it } from 'vitest';
import { toMessage } from '@/backend/models/message';
import { JUMP_PAGE_LIMIT } from '../quotedMessage';
import { type ChatView, END_SLACK, opening, type ScrollEffect, type ScrollEvent, threadScroll } from './threadScroll';

const [ADA, NOOR] = ['ada', 'noor'];
/**
 * The minute comes from `n`, so times rise with the ids only within one hour: m59 is at 10:59, and
 * m60 at 10:00 again.
 */
const message = (n: number, by = NOOR) =>
  toMessage({
    id: `m${n}`,
    kind: 'text',
    body: `${n}`,
    sender_member_id: by,
    sender_user_id: `${by}-id`,
    created_at: `2027-01-01T10:${String(n % 60).padStart(2, '0')}:00Z`,
  });
/**
 * `to` is left out: `range(0, 10)` ends with m9.
 */
const range = (from: number, to: number) => Array.from({ length: to - from }, (_, index) => message(from + index));

/** A chat on a phone: plays what happens there, and answers what it does. */
function chat(more: Partial<ChatView> = {}, focus: string | null = null) {
  let state = opening(focus);
  let view: ChatView = {
    messages: range(0, 10),
    me: 'ada-id',
    myMemberId: ADA,
    isReady: true,
    unread: undefined,
    hasOlder: false,
    loadingOlder: false,
    isSeen: true,
    ...more,
  };
  function play(event: ScrollEvent): ScrollEffect[] {
    const [next, effects] = threadScroll(state, event);
    state = next;
    return effects;
  }
  // A change stays for later calls too: a chat shown with `isSeen: true` remains seen until told
  // otherwise.
  const shows = (change: Partial<ChatView> = {}) => {
    view = { ...view, ...change };
    return play({ type: 'chat', view });
  };
  /** The person's finger, from the top of a list of 2000 dp. */
  const scrollTo = (offset: number, seen = 0) =>
    play({
      type: 'scrolled',
      byUser: true,
      seen,
      metrics: { offset, viewport: 500, content: 2000, slack: END_SLACK },
    });
  return { play, shows, scrollTo, state: () => state, messages: () => view.messages };
}

/**
 * The pair that comes when the end is reached. Reading only part of what is new gives `markRead`
 * alone.
 */
const read = (id: string) => [{ do: 'markRead', id }, { do: 'clearNotifications' }];

it('opens at its end, over the first of what is new, and has then been read', () => {
  // m6 was written at 10:06, so the three unread ones begin with m7.
  const opened = chat({ unread: { unread: 3, readUptoAt: '2027-01-01T10:06:00Z' } });
  expect(opened.shows()).toEqual(read('m9'));
  expect(opened.state().divider).toEqual({ id: 'm7', count: 3 });
});

it('waits with "new messages" for what has come since the last visit, and offline takes what there is', () => {
  // Until the view is ready nothing counts as known, so m10 and m11 belong to the opening and not
  // to the arrivals, and `unseen` stays empty.
  const cached = chat({ isReady: false });
  expect(cached.shows()).toEqual([]);
  cached.shows({ messages: range(0, 12), unread: { unread: 2, readUptoAt: '2027-01-01T10:09:00Z' }, isReady: true });
  expect(cached.state()).toMatchObject({ divider: { id: 'm10', count: 2 }, pinned: true, unseen: [] });
});

it('counts what comes while the reader is further up, and marks it read only as far as it was seen', () => {
  const open = chat();
  open.shows();
  // The visible part ends at 1100 of 2000, far more than the slack of 78 from the end, so the list
  // no longer follows.
  open.scrollTo(600);
  expect(open.shows({ messages: range(0, 11) })).toEqual([{ do: 'heardFrom', userId: 'noor-id' }]);
  open.shows({ messages: range(0, 12) });
  expect(open.state()).toMatchObject({ pill: true, unseen: ['m10', 'm11'], divider: { id: 'm10', count: 2 } });
  // 1300 + 500 is still 200 short of the end, so just the first unseen message is marked. At 1500
  // the end itself is reached, and that marks the newest whatever `seen` says.
  expect(open.scrollTo(1300, 1)).toEqual([{ do: 'markRead', id: 'm10' }]);
  expect(open.scrollTo(1500, 1)).toEqual(read('m11'));
  expect(open.state()).toMatchObject({ pill: false, unseen: [], pinned: true });
});

it('raises nothing for older pages, for what the user writes elsewhere, and for messages that disappear', () => {
  const open = chat({ messages: range(10, 20), hasOlder: true });
  open.shows();
  open.scrollTo(600);
  // The first known message is m10, at index 10. What stands before it is an older page and no
  // arrival.
  open.shows({ messages: range(0, 20) });
  open.shows({ messages: [...range(0, 20), message(20, ADA)] });
  open.shows({ messages: range(0, 19) });
  expect(open.state()).toMatchObject({ pill: false, unseen: [], divider: null });
});

it('counts no more what has gone before it was seen, and follows a chat that was emptied', () => {
  const open = chat();
  open.shows();
  open.scrollTo(600);
  open.shows({ messages: range(0, 12) });
  open.shows({ messages: range(0, 11) });
  expect(open.state().unseen).toEqual(['m10']);
  open.shows({ messages: [] });
  expect(open.state()).toMatchObject({ pill: false, unseen: [] });
  // No message in this view was known before, so the whole list counts as arrived. The emptied
  // chat was pinned again, which is why m12 is read at once.
  expect(open.shows({ messages: [message(12)] })).toEqual(expect.arrayContaining(read('m12')));
});

it('reads nothing behind another page or another app, and all of it on the return', () => {
  const open = chat({ isSeen: false });
  expect(open.shows()).toEqual([]);
  // The list follows its end even when nobody looks. Only the marking waits for `isSeen`.
  expect(open.shows({ messages: range(0, 12) })).toContainEqual({ do: 'toEnd', animated: true });
  expect(open.shows({ isSeen: true })).toEqual(read('m11'));
});

it('asks for older messages near the top, and goes back to its end when the user writes', () => {
  const open = chat({ hasOlder: true });
  open.shows();
  expect(open.scrollTo(900)).toEqual([]);
  // Older messages are asked for once the offset is smaller than the viewport: 400 is under 500,
  // 900 is not.
  expect(open.scrollTo(400)).toEqual([{ do: 'older' }]);
  expect(open.play({ type: 'sent' })).toContainEqual({ do: 'toEnd', animated: true });
  expect(open.play({ type: 'resized' })).toEqual([{ do: 'toEnd', animated: false }]);
});

it('finds a quoted message pages back, and points it out', () => {
  const open = chat({ messages: range(30, 40), hasOlder: true });
  open.shows();
  expect(open.play({ type: 'jump', id: 'm5' })).toEqual([{ do: 'olderForJump' }]);
  // The jump holds still until `paged`, though the view has grown. The oldest is then m20 and no
  // longer m30, so the page has come and the next is asked for.
  expect(open.shows({ messages: range(20, 40) })).toEqual([]); // the list doesn't know of it yet
  expect(open.play({ type: 'paged' })).toEqual([{ do: 'olderForJump' }]);
  open.shows({ messages: range(0, 40), hasOlder: false });
  const found = { do: 'toMessage', id: 'm5', below: 52, animated: true, flash: true };
  expect(open.play({ type: 'paged' })).toEqual([found]);
  expect(open.state().pinned).toBe(false);
});

it('gives a search up at the first page that fails, and after so many pages', () => {
  const lost = { do: 'say', text: "Couldn't find that message. Try again." };
  const failing = chat({ hasOlder: true });
  failing.shows();
  failing.play({ type: 'jump', id: 'x' });
  // No view came in between, so the oldest message is the same as when the page was asked for, and
  // that counts as a failure.
  expect(failing.play({ type: 'paged' })).toEqual([lost]);
  expect(failing.shows()).toEqual([]);

  const endless = chat({ hasOlder: true });
  endless.shows();
  let effects = endless.play({ type: 'jump', id: 'x' });
  let pages = 0;
  for (; effects[0]?.do === 'olderForJump'; pages++) {
    // A new oldest message each time makes the page count as answered, so only the limit can end
    // the search.
    endless.shows({ messages: [message(1000 + pages), ...endless.messages()] });
    effects = endless.play({ type: 'paged' });
  }
  expect([pages, effects]).toEqual([JUMP_PAGE_LIMIT, [lost]]);
});

it('opens at a message, looks for it in older pages, and follows its end when that is not there', () => {
  const there = chat({}, 'm3');
  // A focus leaves the list unpinned, so nothing is marked as read here.
  expect(there.shows()).toEqual([{ do: 'toMessage', id: 'm3', below: 52, animated: false, flash: false }]);
  expect(there.shows({ messages: range(0, 11) })).not.toContainEqual({ do: 'toEnd', animated: true });

  const gone = chat({ isReady: false }, 'x');
  expect(gone.shows()).toEqual([]);
  expect(gone.shows({ isReady: true })).toEqual([{ do: 'toEnd', animated: false }, ...read('m9')]);

  const older = chat({ messages: range(30, 40), hasOlder: true }, 'm25');
  // The list goes to its end first and searches from there. What was a focus is now a jump, and so
  // m25 is flashed when found.
  expect(older.shows()).toContainEqual({ do: 'olderForJump' });
  older.shows({ messages: range(20, 40) });
  expect(older.play({ type: 'paged' })).toMatchObject([{ do: 'toMessage', id: 'm25', flash: true }]);
});
