/*
 * Folds its children away when they are no longer shown and unfolds them when they are. They stay
 * mounted until the folding is over, and can't be pressed meanwhile.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { timed, useMotion } from '@/design/motion/useMotion';

const MS = 220;

/**
 * Makes way while somebody writes. Its room closes bit by bit: what stands above would fall into it at once, before the
 * keyboard lifts everything.
 */
export function MakingWay({ shown, children }: { shown: boolean; children: ReactNode }) {
  const plan = useMotion();
  const [isThere, setThere] = useState(shown);
  const height = useSharedValue(0);
  const share = useSharedValue(shown ? 1 : 0);
  if (shown && !isThere) setThere(true);
  useEffect(() => {
    share.value = timed(shown ? 1 : 0, MS, plan);
    if (shown) return;
    // Without travel there is nothing to wait for. If it is shown again within the 220 ms, the
    // cleanup cancels the removal.
    const gone = setTimeout(() => setThere(false), plan.travel ? MS : 0);
    return () => clearTimeout(gone);
  }, [shown]);
  // At a height of 80 and a share of 0.25 the margin is -60, which leaves 20 of the room. Until
  // the height is measured the margin is 0.
  const folding = useAnimatedStyle(() => ({
    marginBottom: -height.value * (1 - share.value),
    opacity: share.value,
  }));
  if (!isThere) return null;
  return (
    <View style={[styles.clip, !shown && styles.leaving]}>
      <Animated.View onLayout={onLaidOut((layout) => height.set(layout.height))} style={folding}>
        {children}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  leaving: { pointerEvents: 'none' },
});
