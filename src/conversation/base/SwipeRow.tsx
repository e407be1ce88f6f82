import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { haptic } from '@/backend/push/sounds';
import { SWIPE, swipeOutcome, swipeTravel } from '@/couples/swipe';
import { settling } from '@/design/motion/classic/springs';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { icon } from '@/design/tokens/sizes';
import { dropPress } from '@/platform/screen/drag';
import { IconMore } from '@/ui/dev2/icons';
import { from0To1 } from '@/within';
import { IconReply } from './glyphs';

type Props = {
  /** The user's own rows keep to the right edge. */
  mine: boolean;
  onReply?: () => void;
  onMenu?: () => void;
  children: ReactNode;
};

/** A row of a chat that answers to a short swipe: to the right to reply, to the left for its menu. */
export function SwipeRow({ mine, onReply, onMenu, children }: Props) {
  const { c } = useTheme();
  const still = useStill();
  const x = useSharedValue(0);
  const hold = useSharedValue({ from: 0, outcome: 0 });
  const [isSwiped, setSwiped] = useState(false); // few rows of a long chat ever are, and only those follow `x`
  const [canReply, canMenu] = [onReply !== undefined, onMenu !== undefined];

  const tick = () => haptic('light');
  const act = (outcome: number) => (outcome === 1 ? onReply : onMenu)?.();

  const pan = Gesture.Pan()
    .enabled(canReply || canMenu)
    .activeOffsetX([-SWIPE.activate, SWIPE.activate])
    .failOffsetY([-SWIPE.fail, SWIPE.fail])
    .onBegin(({ absoluteX }) => hold.set({ from: absoluteX, outcome: 0 })) // the gesture's own distance begins where it became a swipe
    .onStart(() => scheduleOnRN(setSwiped, true))
    .onUpdate(({ absoluteX }) => {
      const { from, outcome: last } = hold.get();
      x.set(swipeTravel(absoluteX - from, canReply, canMenu));
      const outcome = swipeOutcome(x.get());
      if (outcome === last) return;
      hold.set({ from, outcome });
      if (outcome !== 0) scheduleOnRN(tick);
    })
    .onEnd(() => {
      dropPress(); // what lies under the finger can be pressed too
      const { outcome } = hold.get();
      if (outcome !== 0) scheduleOnRN(act, outcome);
    })
    .onFinalize(() => x.set(settling(0)));
  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View style={mine ? styles.mine : styles.others}>
        {isSwiped && (
          <>
            <Uncovered x={x} side={1}>
              <IconReply size={icon.md} color={c['text.faint']} />
            </Uncovered>
            <Uncovered x={x} side={-1}>
              <IconMore size={icon.md} color={c['text.faint']} />
            </Uncovered>
          </>
        )}
        <Animated.View style={[styles.content, isSwiped && !still && { transform: [{ translateX: x }] }]}>
          {children}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

type UncoveredProps = { x: SharedValue<number>; side: 1 | -1; children: ReactNode };

/** What a swipe does, at the edge that the row leaves. */
function Uncovered({ x, side, children }: UncoveredProps) {
  const fading = useAnimatedStyle(() => ({
    opacity: from0To1((x.get() * side) / SWIPE.threshold),
  }));
  return (
    <Animated.View aria-hidden style={[styles.glyph, side === 1 ? styles.atLeft : styles.atRight, fading]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  mine: { alignItems: 'flex-end' },
  others: { alignItems: 'flex-start' },
  content: { maxWidth: '100%' },
  glyph: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center', pointerEvents: 'none' },
  atLeft: { left: 0 },
  atRight: { right: 0 },
});
