import { useEffect } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { after } from './animations';
import { fraction } from './maths';
import { fill } from './motionTokens';
import { timed, useMotion } from './useMotion';

type Props = {
  /** How much of the parent's width it fills, from 0 to 1. */
  frac: number;
  /** The place among bars that fill one after the other. */
  index?: number;
  color: string;
  style?: StyleProp<ViewStyle>;
};

export function FillBar({ frac, index = 0, color, style }: Props) {
  const plan = useMotion();
  const target = fraction(frac, 1);
  const filled = useSharedValue(plan.travel ? 0 : target);
  useEffect(() => {
    const filling = timed(target, fill.duration, plan);
    filled.set(plan.travel ? after(index * fill.stagger, filling) : target);
  }, [target, index, plan]);
  const width = useAnimatedStyle(() => ({ width: `${filled.get() * 100}%` }));
  return <Animated.View style={[{ height: '100%', backgroundColor: color }, style, width]} />;
}
