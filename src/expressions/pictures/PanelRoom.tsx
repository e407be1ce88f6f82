import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timed, useMotion } from '@/design/motion/useMotion';
import { useLift } from '@/design/scroll/KeyboardLift';
import { keyboard } from '@/platform/keys/keyboard';

type Props = {
  /** How high the panel is, in dp. */
  height: number;
  /** The least that stays above a keyboard. */
  least: number;
  /** How much of what the field above keeps free at its own foot is the panel's. */
  overlap: number;
  colour: string;
  leaving: boolean;
  onLeft: () => void;
  children: ReactNode;
};

const MS = 220;

/** The panel's place under the field. It shares it with the keyboard: the field stands on the higher of the two. */
export function PanelRoom({ height, least, overlap, colour, leaving, onLeft, children }: Props) {
  const plan = useMotion();
  const lift = useLift();
  const [isReplacing] = useState(keyboard.isShown); // then the keyboard uncovers it
  const share = useSharedValue(isReplacing ? 1 : 0);
  const floor = useSharedValue(least);
  useEffect(() => {
    share.value = timed(leaving ? 0 : 1, MS, plan);
    if (!leaving) return;
    const left = setTimeout(onLeft, plan.travel ? MS : 0);
    return () => clearTimeout(left);
  }, [leaving]);
  useEffect(() => {
    floor.value = timed(least, MS, plan);
  }, [least]);
  const room = useAnimatedStyle(() => ({
    height: Math.max(floor.value, overlap + (height - overlap) * share.value - (lift?.value ?? 0)),
  }));
  const risen = useAnimatedStyle(() => ({ transform: [{ translateY: overlap * (1 - share.value) }] }));
  return (
    <Animated.View style={[styles.room, { marginTop: -overlap }, room]}>
      <Animated.View style={[styles.panel, { backgroundColor: colour }, risen]}>{children}</Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  room: { overflow: 'hidden' },
  panel: { ...StyleSheet.absoluteFill },
});
