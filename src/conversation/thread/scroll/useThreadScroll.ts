import type { FlashListRef } from '@shopify/flash-list';
import { useEffect, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { seenCount } from '@/rooms/unread/newMessages';
import { followScroll } from '@/platform/scrollPlace';
import { createStore, useStore } from '@/store';
import type { ScrollMetrics } from '../following';
import type { Line } from '../lines/threadLines';
import {
  type ChatView,
  END_SLACK,
  isAboveEnd,
  opening,
  type ScrollEffect,
  type ScrollEvent,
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

/** How high a message's row is. */
type Height = { id: string; height: number };

/** Points a message out. A new `run` lights it up once more. */
export type Flash = { id: string; run: number };

const FLASH_MS = 2_000;
const EVERY_MS = 100;
/** A page that comes back to the front measures its rows anew, and for so long nobody knows what can be seen. */
const COMES_BACK_MS = 1_500;
/** So long after the last move the reader has stopped, and reads. */
const RESTS_MS = 200;

/**
 * Moves a chat's list, and marks what was read in it. The list hands over its events, and the screen says what it holds
 * whenever that changes.
 */
function createScrolling(focus: string | null) {
  const list = { current: null as FlashListRef<Line> | null };
  let state = opening(focus);
  let calls: ScrollCalls | null = null;
  let metrics: ScrollMetrics = { offset: 0, viewport: 0, content: 0, slack: END_SLACK };
  let isLaidOut = false;
  let firstMove: ScrollEffect = { do: 'toEnd', animated: false };
  /** Leads back to where the reader is. */
  let wayBack: ScrollEffect = firstMove;
  /** Another page lies over the chat, or did, and the list has not gone back yet. */
  let isCovered = false;
  /**
   * The line that is looked for or read, until the reader moves on: a photo above that loads only now would push it away.
   * The list itself keeps its first line in place, which is `cut` by its edge, so only that one's growth moves what is read.
   */
  let held: { id: string; below: number; animated: boolean; isReached: boolean; cut?: Height } | null = null;
  let resting: ReturnType<typeof setTimeout> | undefined;
  let toldAt = 0;
  let backAt = 0;
  let tell = () => {};
  let telling: ReturnType<typeof setTimeout> | undefined;
  let fading: ReturnType<typeof setTimeout> | undefined;
  const shown = createStore({ isAway: false, unseen: 0, divider: state.divider });
  /** The list stands where it opens, and can be seen. */
  const isPlaced = createStore(false);
  const flash = createStore<Flash | null>(null);

  const follow = followScroll(({ contentOffset, contentSize, layoutMeasurement }, byUser) => {
    metrics = { ...metrics, offset: contentOffset.y, viewport: layoutMeasurement.height, content: contentSize.height };
    if (byUser) {
      held = null;
      clearTimeout(resting);
      resting = setTimeout(holdRead, RESTS_MS);
    }
    clearTimeout(telling);
    tell = () => {
      tell = () => {};
      if (isCovered) return;
      toldAt = Date.now();
      const bottom = metrics.offset + metrics.viewport;
      const isKnown = byUser || Date.now() - backAt > COMES_BACK_MS;
      const seen = isKnown ? seenCount(state.unseen, placesOf(state.unseen), bottom) : 0;
      send({ type: 'scrolled', byUser, metrics, seen });
      wayBack = wayHere();
    };
    const wait = toldAt + EVERY_MS - Date.now();
    if (wait <= 0) tell();
    else telling = setTimeout(tell, wait);
  });

  /** Where the messages' rows stand in the list. */
  function placesOf(ids: readonly string[]): Map<string, { y: number; height: number }> {
    const places = new Map<string, { y: number; height: number }>();
    const drawn = list.current;
    if (!drawn || ids.length === 0) return places;
    const wanted = new Set(ids);
    drawn.props.data?.forEach(({ key }, index) => {
      const layout = wanted.has(key) ? drawn.getLayout(index) : undefined;
      if (layout) places.set(key, { y: layout.y + drawn.getFirstItemOffset(), height: layout.height });
    });
    return places;
  }

  /** The move that leads to what can be seen now. */
  function wayHere(): ScrollEffect {
    const drawn = state.pinned ? null : list.current;
    const index = drawn?.computeVisibleIndices().startIndex ?? -1;
    const [row, layout] = [drawn?.props.data?.[index], drawn?.getLayout(index)];
    if (!drawn || !row || !layout) return { do: 'toEnd', animated: false };
    const below = layout.y + drawn.getFirstItemOffset() - metrics.offset;
    return { do: 'toMessage', id: row.key, below, animated: false, flash: false };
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
        if (isLaidOut) void move(effect);
        else firstMove = effect;
        return;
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

  async function move(effect: ScrollEffect) {
    follow.takeOver();
    held = null;
    if (effect.do === 'toEnd') {
      // The list's own way measures all that lies between first, so what only follows would come late.
      const view = effect.animated ? list.current : list.current?.getNativeScrollRef();
      return view?.scrollToEnd({ animated: effect.animated });
    }
    if (effect.do !== 'toMessage') return;
    const { id, below, animated } = effect;
    if (effect.flash) {
      flash.set({ id, run: (flash.get()?.run ?? 0) + 1 });
      clearTimeout(fading);
      fading = setTimeout(() => flash.set(null), FLASH_MS);
    }
    const index = list.current?.props.data?.findIndex(({ key }) => key === id) ?? -1;
    if (index < 0) return;
    const aim = { id, below, animated, isReached: false };
    held = aim;
    await list.current?.scrollToIndex({ index, viewOffset: -below, animated });
    aim.isReached = true;
    hold();
  }

  function holdRead() {
    const drawn = list.current;
    if (!drawn || state.pinned || isCovered) return;
    const { startIndex } = drawn.computeVisibleIndices();
    const [cut, read] = [drawn.props.data?.[startIndex], drawn.props.data?.[startIndex + 1]];
    if (!cut || !read) return;
    const places = placesOf([cut.key, read.key]);
    const [above, line] = [places.get(cut.key), places.get(read.key)];
    if (!above || !line) return;
    const below = line.y - metrics.offset;
    held = { id: read.key, below, animated: false, isReached: true, cut: { id: cut.key, height: above.height } };
  }

  function hold() {
    if (!held?.isReached) return;
    const { id, below, animated, cut } = held;
    if (cut) {
      const height = placesOf([cut.id]).get(cut.id)?.height ?? cut.height;
      if (height === cut.height) return;
      cut.height = height;
    }
    const place = placesOf([id]).get(id);
    if (!place) return;
    follow.takeOver();
    list.current?.scrollToOffset({ offset: place.y - below, animated });
  }

  /** Shows the list once its last rows have been measured, and it has followed them to where they end. */
  function showAtRest(before = Number.NaN) {
    requestAnimationFrame(() => {
      const { offset, content } = metrics;
      if (offset + content === before) isPlaced.set(true);
      else showAtRest(offset + content);
    });
  }

  /** A browser takes the size of a covered page away. Back in front, it measures its rows anew, out of sight. */
  function laidOut({ nativeEvent: { layout } }: LayoutChangeEvent) {
    if (isLaidOut && layout.height === 0) {
      isCovered = true;
      isPlaced.set(false);
    } else if (isCovered) {
      void goBack();
    } else {
      resized();
    }
  }

  async function goBack() {
    while (list.current?.getWindowSize().height === 0) await new Promise(requestAnimationFrame);
    await move(wayBack);
    isCovered = false;
    showAtRest();
  }

  /** Follows the end, unless the reader has left it since the last word about that. */
  function resized() {
    tell();
    send({ type: 'resized' });
    hold();
  }

  return {
    shown,
    flash,
    isPlaced,
    send,
    lend: (by: ScrollCalls) => void (calls = by),
    toLatest() {
      const top = state.divider && placesOf([state.divider.id]).get(state.divider.id)?.y;
      send({ type: 'latest', toDivider: top != null && isAboveEnd(top, metrics) });
    },
    /** For the list. */
    props: {
      ...follow.props,
      ref: list,
      onLoad() {
        isLaidOut = true;
        void move(firstMove).then(() => showAtRest());
      },
      onContentSizeChange: resized,
      onLayout: laidOut,
    },
    stop() {
      clearTimeout(telling);
      clearTimeout(resting);
      clearTimeout(fading);
      calls = null;
    },
  };
}

export function useThreadScroll(focus: string | null, view: ChatView, calls: ScrollCalls) {
  const [scrolling] = useState(() => createScrolling(focus));
  useEffect(() => scrolling.lend(calls));
  const { messages, me, myMemberId, isReady, unread, hasOlder, loadingOlder, isSeen } = view;
  const [count, readUptoAt] = [unread?.unread ?? 0, unread?.readUptoAt ?? null];
  useEffect(() => {
    const unreadNow = { unread: count, readUptoAt };
    scrolling.send({
      type: 'chat',
      view: { messages, me, myMemberId, isReady, unread: unreadNow, hasOlder, loadingOlder, isSeen },
    });
  }, [scrolling, messages, me, myMemberId, isReady, count, readUptoAt, hasOlder, loadingOlder, isSeen]);
  useEffect(() => scrolling.stop, [scrolling]);
  return {
    ...scrolling,
    away: useStore(scrolling.shown),
    flashed: useStore(scrolling.flash),
    isPlaced: useStore(scrolling.isPlaced),
  };
}
