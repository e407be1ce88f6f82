/*
 * Shows two dice being thrown, shakes them as the first one hits, and gives their sum when the
 * second one has landed. A new `rollKey` that hasn't landed yet starts it all: the dice get names
 * made from it, and an effect times the jolt. The second die starts later, so its landing alone
 * ends the roll, releases the sum and calls `onLanded`. Under reduced motion the sum is due at
 * once and nothing shakes.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type Curve, after, inSequence, timing } from '@/design/motion/animations';
import { useMotion } from '@/design/motion/useMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { RollingNumber } from '@/ui/classic/dates/RollingNumber';
import { Die3D } from './Die3D';
import { DIE_IMPACT_MS } from './dieFrames';

type Props = {
  faces?: readonly [number, number] | null;
  /** Names the roll on show. */
  rollKey?: string | null;
  /** It has been seen landing before. */
  landed: boolean;
  caption: string;
  rolling?: boolean;
  /** Keeps the sum back, as while further rolls wait to be shown. */
  hold?: boolean;
  onLanded?: () => void;
  size?: number;
};

/**
 * In ms. It has to stay above 0, as the landing of the second die speaks for both.
 */
const SECOND_AFTER = 140;
const easeOutQuad: Curve = [1 / 3, 2 / 3, 2 / 3, 1];
const easeInOutQuad: Curve = [0.45, 0, 0.55, 1];

/** Two dice on a table that jolts as they hit it, and their sum once they lie still. */
export function DiceStage(props: Props) {
  const { faces, rollKey = null, landed, caption, rolling = false, hold = false, onLanded, size = 88 } = props;
  const { travel } = useMotion();
  const { c } = useTheme();
  const [sum, setSum] = useState({ of: rollKey, isDue: landed });
  const isThrown = !landed && rollKey !== null && travel;
  if (rollKey !== sum.of) setSum({ of: rollKey, isDue: !isThrown }); // at once, or it would flash before the throw
  // Starts with the first roll, so a stage that opens on a roll doesn't jolt for it.
  const seen = useRef(rollKey);
  // The dice know the roll that they lie on by its name, or they would throw it again after a roll that failed.
  const [lying, setLying] = useState(rollKey);
  if (!landed && rollKey !== lying) setLying(rollKey);
  const jolt = useSharedValue(0);
  const glow = useSharedValue(0);

  const follow = useEffectEvent(() => {
    if (rollKey === seen.current) return;
    seen.current = rollKey;
    if (!isThrown) return;
    // One swing to each side in turn, ever weaker, 310 ms in all. It must end on 0, or the dice
    // would stay shifted.
    const shaken = inSequence(
      timing(1, 50, easeOutQuad),
      timing(-0.7, 70),
      timing(0.4, 70),
      timing(-0.2, 60),
      timing(0, 60),
    );
    jolt.set(after(DIE_IMPACT_MS, shaken));
  });
  useEffect(follow, [rollKey]);

  function land() {
    // Marked with the roll's name, so that the check while rendering doesn't take the sum back.
    setSum({ of: rollKey, isDue: true });
    if (travel) {
      glow.set(0);
      glow.set(inSequence(timing(1, 140, easeOutQuad), timing(0, 420, easeInOutQuad)));
    }
    onLanded?.();
  }

  const moved = useAnimatedStyle(() => {
    // Only the sideways shift follows the sign; down and larger go the same way on both swings. At
    // -0.7 the dice move 4.9 to the left and 2.1 down.
    const strength = Math.abs(jolt.get());
    return {
      transform: [
        { translateX: 7 * jolt.get() },
        { translateY: 3 * strength },
        { scale: 1 + 0.025 * strength + 0.06 * glow.get() },
      ],
    };
  });
  // A roll that was first seen as landed gets no name, so the dice just follow their values. Once
  // it has been taken up, its name stays the same when `landed` turns true, and nothing is thrown
  // twice.
  const keyOf = (die: string) => (rollKey === null || rollKey !== lying ? null : `${rollKey}:${die}`);
  const die = { size, rolling, rollIn: !landed };
  // While this is null, invisible digits keep the sum's place, so the caption doesn't jump when it
  // comes.
  const total = faces && sum.isDue && !hold ? faces[0] + faces[1] : null;
  return (
    <View style={[styles.stage, { minHeight: 2.6 * size, paddingTop: space[7] + 0.5 * size }]}>
      <Animated.View style={[styles.dice, moved]}>
        <Die3D {...die} value={faces?.[0]} rollKey={keyOf('a')} />
        <Die3D {...die} value={faces?.[1]} rollKey={keyOf('b')} delay={SECOND_AFTER} onLanded={land} />
      </Animated.View>
      {total === null ? (
        <Text variant="display.hero" tabular aria-hidden style={styles.hidden}>
          00
        </Text>
      ) : (
        <RollingNumber key={rollKey} value={total} variant="display.hero" rollIn={!landed} />
      )}
      <Text variant="meta" color={c['text.muted']} accessibilityLiveRegion="polite" style={styles.caption}>
        {caption}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { alignItems: 'center', gap: space[5], paddingBottom: space[7] },
  dice: { flexDirection: 'row', gap: space[10] },
  hidden: { opacity: 0 },
  caption: { textAlign: 'center' },
});
