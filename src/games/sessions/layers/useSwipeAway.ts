import { Gesture } from 'react-native-gesture-handler';
import { interpolate, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { timing } from '@/design/motion/animations';
import { settling } from '@/design/motion/classic/springs';
import { useStill } from '@/design/motion/reducedMotion';
import { dropPress } from '@/platform/screen/drag';

const TAKEN_AT = 8;
const LEAVES_MS = 160;

type Swipe = {
  /** 1 for down, -1 for up. */
  towards: 1 | -1;
  /** How far a finger has to go. */
  enough: number;
  /** How far the view then goes. */
  away: number;
  /** Fades over this distance. */
  fades?: number;
  onAway: () => void;
};

/** Lets a view that lies over the screen be swiped off it. */
export function useSwipeAway({ towards, enough, away, fades, onAway }: Swipe) {
  const still = useStill();
  const y = useSharedValue(0); // in the direction of the swipe
  function leave() {
    y.set(still ? away : timing(away, LEAVES_MS));
    setTimeout(onAway, still ? 0 : LEAVES_MS);
  }
  const pan = Gesture.Pan()
    .activeOffsetY(towards * TAKEN_AT)
    .failOffsetX([-TAKEN_AT, TAKEN_AT])
    .onUpdate(({ translationY }) => y.set(Math.max(0, translationY * towards)))
    .onEnd(() => {
      dropPress(); // what lies under the finger can be pressed too
      if (y.get() > enough) scheduleOnRN(leave);
    })
    .onFinalize(() => {
      if (y.get() <= enough) y.set(settling(0));
    });
  const style = useAnimatedStyle(() => ({
    opacity: fades ? interpolate(y.get(), [0, fades], [1, 0], 'clamp') : 1,
    transform: [{ translateY: y.get() * towards }],
  }));
  return { pan, style };
}
