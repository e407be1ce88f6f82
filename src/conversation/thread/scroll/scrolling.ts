import { seenCount } from '@/rooms/unread/newMessages';
import { createStore } from '@/store';
import { createDrawnList } from './drawnList';
import { createFlash } from './flash';
import { createHeldLine } from './heldLine';
import { createPlacing } from './placing';
import {
  isAboveEnd,
  opening,
  type ScrollEffect,
  type ScrollEvent,
  type ScrollMove,
  threadScroll,
} from './threadScroll';

/** What the list can't do itself. */
export type ScrollCalls = {
  loadOlder(): Promise<void>;
  markRead(messageId: string): void;
  clearNotifications(): void;
  say(text: string): void;
  heardFrom(userId: string): void;
};

const EVERY_MS = 100;
/** A page that comes back to the front measures its rows anew, and for so long nobody knows what can be seen. */
const COMES_BACK_MS = 1_500;

/**
 * Moves a chat's list, and marks what was read in it. The list hands over its events, and the screen says what it holds
 * whenever that changes.
 */
export function createScrolling(focus: string | null) {
  let state = opening(focus);
  let calls: ScrollCalls | null = null;
  let backAt = 0;
  const shown = createStore({ isAway: false, unseen: 0, divider: state.divider });
  const { flash, pointOut, stop: stopFlash } = createFlash();
  const telling = createTelling(tellPlace);
  const list = createDrawnList((byUser) => {
    if (byUser) held.moved();
    if (!placing.isCovered()) telling.soon(byUser);
  });
  const held = createHeldLine(list, () => !state.pinned && !placing.isCovered());
  const placing = createPlacing(list, move, resized);

  function tellPlace(byUser: boolean) {
    if (placing.isCovered()) return;
    const metrics = list.metrics();
    const isKnown = byUser || Date.now() - backAt > COMES_BACK_MS;
    const seen = isKnown ? seenCount(state.unseen, list.placesOf(state.unseen), metrics.offset + metrics.viewport) : 0;
    send({ type: 'scrolled', byUser, metrics, seen });
    placing.noteWay(state.pinned);
  }

  /** Follows the end, unless the reader has left it since the last word about that. */
  function resized() {
    telling.now();
    send({ type: 'resized' });
    held.keep();
  }

  function send(event: ScrollEvent) {
    if (event.type === 'chat' && event.view.isSeen && state.view?.isSeen === false) backAt = Date.now();
    const [next, effects] = threadScroll(state, event);
    state = next;
    const now = { isAway: state.pill || state.unseen.length > 0, unseen: state.unseen.length, divider: state.divider };
    const { isAway, unseen, divider } = shown.get();
    if (now.isAway !== isAway || now.unseen !== unseen || now.divider !== divider) shown.set(now);
    effects.forEach(perform);
  }

  function perform(effect: ScrollEffect) {
    switch (effect.do) {
      case 'toEnd':
      case 'toMessage':
        return placing.go(effect);
      case 'older':
        return void calls?.loadOlder();
      case 'olderForJump':
        // What has come is drawn first, and the list knows of it.
        return void calls?.loadOlder().then(() => requestAnimationFrame(() => send({ type: 'paged' })));
      case 'markRead':
        return calls?.markRead(effect.id);
      case 'clearNotifications':
        return calls?.clearNotifications();
      case 'say':
        return calls?.say(effect.text);
      case 'heardFrom':
        return calls?.heardFrom(effect.userId);
    }
  }

  async function move(where: ScrollMove) {
    if (where.do === 'toEnd') {
      held.letGo();
      return list.toEnd(where.animated);
    }
    if (where.flash) pointOut(where.id);
    await held.lookFor(where.id, where.below, where.animated);
  }

  return {
    shown,
    flash,
    /** The list stands where it opens, and can be seen. */
    isPlaced: placing.isPlaced,
    send,
    lend: (by: ScrollCalls) => void (calls = by),
    toLatest() {
      const top = state.divider && list.placesOf([state.divider.id]).get(state.divider.id)?.y;
      send({ type: 'latest', toDivider: top != null && isAboveEnd(top, list.metrics()) });
    },
    /** For the list. */
    props: { ...list.props, ...placing.props, onContentSizeChange: resized },
    stop() {
      telling.stop();
      held.stop();
      stopFlash();
      calls = null;
    },
  };
}

/** Tells of the newest move only, and not too often. */
function createTelling(tell: (byUser: boolean) => void) {
  let untold: { byUser: boolean } | null = null;
  let toldAt = 0;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  function now() {
    clearTimeout(waiting);
    if (!untold) return;
    const { byUser } = untold;
    untold = null;
    toldAt = Date.now();
    tell(byUser);
  }

  return {
    now,
    soon(byUser: boolean) {
      untold = { byUser };
      clearTimeout(waiting);
      const wait = toldAt + EVERY_MS - Date.now();
      if (wait <= 0) now();
      else waiting = setTimeout(now, wait);
    },
    stop: () => clearTimeout(waiting),
  };
}
