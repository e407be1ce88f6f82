import { useEffect, useState } from 'react';
import { useStore } from '@/store';
import { createScrolling, type ScrollCalls } from './scrolling';
import type { ChatView } from './threadScroll';

/** Moves the list of an open chat, which starts at the message `focus` or at its end, and marks what was read in it. */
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
