import { useEffect, useEffectEvent, useRef } from 'react';
import { Image } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type Curve, overAndOver, timing } from '@/design/motion/animations';
import { curve } from '@/design/motion/motionTokens';
import { useMotion } from '@/design/motion/useMotion';
import { motion } from '@/design/tokens/motion';
import BOTTLE from '../../../../assets/images/games/3d/bottle.webp';

type Props = {
  /** In degrees from straight up, clockwise; whole turns count. */
  angle: number;
  spinning?: boolean;
  size?: number;
};

const easeOutCubic: Curve = [1 / 3, 1, 2 / 3, 1];

/** Where it comes to rest: at the angle, after one full turn at least. */
const restOf = (angle: number, turn: number): number =>
  angle + 360 * Math.max(0, Math.ceil((turn + 360 - angle) / 360));

/** A bottle that spins, and eases to rest. What stands around it says where it points. */
export function Bottle3D({ angle, spinning = false, size = 200 }: Props) {
  const { travel } = useMotion();
  const turn = useSharedValue(angle);
  const shown = useRef<string | null>(null);
  const follow = useEffectEvent(() => {
    const asked = `${angle} ${spinning}`;
    const isNew = shown.current !== null && shown.current !== asked;
    shown.current = asked;
    const at = turn.get();
    if (!travel || (!isNew && !spinning)) turn.set(angle);
    else if (spinning) turn.set(overAndOver(timing(at + 360, motion.ring, curve.linear)));
    else turn.set(timing(restOf(angle, at), 4 * motion.ring, easeOutCubic));
  });
  useEffect(follow, [angle, spinning, travel]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get()}deg` }] }));
  return (
    <Animated.View aria-hidden style={[{ width: size, height: size, pointerEvents: 'none' }, turned]}>
      <Image source={BOTTLE} fadeDuration={0} style={{ width: size, height: size }} />
    </Animated.View>
  );
}
