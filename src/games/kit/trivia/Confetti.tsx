/*
 * Lets forty pieces fall once over the parent and fade as they go. Each Piece starts its own fall
 * when it mounts, so a second fall needs a new mount. Where useStill holds, nothing is drawn.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type Curve, after, timing } from '@/design/motion/animations';
import { useStill } from '@/design/motion/reducedMotion';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { useTrivia } from '../look/gameLook';

/** Slowly first, as what falls does. */
const easeInQuad: Curve = [1 / 3, 0, 2 / 3, 1 / 3];

/** Falls once over its parent. */
export function Confetti() {
  // Both hooks run before the early return, so their order stays the same when useStill changes.
  const { acc } = useTrivia();
  if (useStill()) return null;
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.layer}>
      {Array.from({ length: 40 }, (_, k) => (
        <Piece key={k} k={k} colour={DEV2_TRIVIA.confetti[k % 5] ?? acc} />
      ))}
    </View>
  );
}

function Piece({ k, colour }: { k: number; colour: string }) {
  const fallen = useSharedValue(0);
  useEffect(() => {
    // Spreads the falls by k alone, without chance: piece 13 waits 360 and then falls for 4200.
    fallen.set(after((k % 10) * 120, timing(1, 2400 + (k % 7) * 300, easeInQuad)));
  }, []);
  const falling = useAnimatedStyle(() => {
    // From 0 to 1 the piece moves from -40 to 860, turns one and a half times and ends fully
    // clear, so it need not be removed.
    const p = fallen.get();
    return { opacity: 1 - p, transform: [{ translateY: 900 * p - 40 }, { rotate: `${540 * p}deg` }] };
  });
  // As 37 and 100 share no factor, the forty pieces all start at different places: 0, 37, 74, 11
  // and so on.
  return <Animated.View style={[styles.piece, { left: `${(37 * k) % 100}%`, backgroundColor: colour }, falling]} />;
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  piece: { position: 'absolute', top: -20, width: 8, height: 14, borderRadius: 2 },
});
