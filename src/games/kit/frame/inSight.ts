import { createContext, type RefObject, useContext, useEffect, useEffectEvent, useRef } from 'react';
import type { ScrollView, View } from 'react-native';
import { useMotion } from '@/design/motion/useMotion';

/** The frame's scrolling body. */
export const FrameScroll = createContext<RefObject<ScrollView | null> | null>(null);

const MARGIN = 12;

/**
 * For what a player has to see now: the frame scrolls just far enough to it whenever `what` becomes another one, and not
 * for null. Of what is taller than the screen the end shows.
 */
export function useInSight(what: string | number | null): RefObject<View | null> {
  const scroll = useContext(FrameScroll);
  const { travel } = useMotion();
  const view = useRef<View>(null);
  const bring = useEffectEvent(() => {
    const page = scroll?.current;
    const frame = page?.getNativeScrollRef();
    if (what === null || !page || !frame || !view.current) return;
    const [room, box] = [frame.getBoundingClientRect(), view.current.getBoundingClientRect()];
    const below = box.bottom + MARGIN - room.bottom;
    const above = box.top - MARGIN - room.top;
    const by = below > 0 ? below : Math.min(0, Math.max(above, below));
    if (by !== 0) page.scrollTo({ y: frame.scrollTop + by, animated: travel });
  });
  useEffect(() => bring(), [what]);
  return view;
}
