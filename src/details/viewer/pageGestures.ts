import { Gesture } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { settling } from '@/design/motion/classic/springs';

/** A longer drag closes the viewer. In dp. */
export const CLOSE_DRAG = 120;
/** A faster one closes it however short it is. In dp a second. */
const CLOSE_SPEED = 900;
/** A finger that has moved this far sideways turns the page. */
const SIDEWAYS = 12;

/** Drags a page up or down, and the viewer away. It begins after `slack` dp. */
export const closingDrag = (drop: SharedValue<number>, slack: number, onClose: () => void) =>
  Gesture.Pan()
    .maxPointers(1)
    .activeOffsetY([-slack, slack])
    .failOffsetX([-SIDEWAYS, SIDEWAYS])
    .onUpdate(({ translationY }) => drop.set(translationY))
    .onEnd(({ translationY, velocityY }, isDone) => {
      const isOver = Math.abs(translationY) > CLOSE_DRAG || Math.abs(velocityY) > CLOSE_SPEED;
      if (isDone && isOver) scheduleOnRN(onClose);
      else drop.set(settling(0));
    });

/** A tap, which a quick swipe to another page would otherwise be too. */
export const pageTap = (onTap: () => void) =>
  Gesture.Tap()
    .maxDistance(SIDEWAYS)
    .onEnd((_, isDone) => {
      if (isDone) scheduleOnRN(onTap);
    });
