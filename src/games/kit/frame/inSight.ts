import { createContext, type RefObject, useContext, useEffect, useEffectEvent, useRef } from 'react';
import type { ScrollView, View } from 'react-native';
import { useMotion } from '@/design/motion/useMotion';

/** The frame's scrolling body, and how high what it holds is. */
export const FrameScroll = createContext<{ scroll: RefObject<ScrollView | null>; height: number } | null>(null);

const MARGIN = 12;

/**
 * For what a player has to see now: the frame scrolls just far enough to it whenever `what` becomes another one or
 * the body grows, and not for null. Of what is taller than the screen the end shows.
 */
export function useInSight(what: string | number | null): RefObject<View | null> {
  const body = useContext(FrameScroll);
  const { travel } = useMotion();
  const view = useRef<View>(null);
  const bring = useEffectEvent(() => {
    const page = body?.scroll.current;
    const frame = page?.getNativeScrollRef();
    if (what === null || !page || !frame || !view.current) return;
    const [room, box] = [frame.getBoundingClientRect(), view.current.getBoundingClientRect()];
    const below = box.bottom + MARGIN - room.bottom;
    const above = box.top - MARGIN - room.top;
    const by = below > 0 ? below : Math.min(0, Math.max(above, below));
    if (by !== 0) page.scrollTo({ y: frame.scrollTop + by, animated: travel });
  });
  useEffect(() => bring(), [what, body?.height]);
  return view;
}
