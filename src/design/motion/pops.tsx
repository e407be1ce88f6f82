import { type ReactNode, useEffect, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { inSequence, timing } from './animations';
import { curve, feedback, shakeSteps } from './motionTokens';
import { useMotion } from './useMotion';
import { useTurnedOn } from './useTurnedOn';

function popping() {
  const { scale, upMs, downMs } = feedback.pop;
  return inSequence(timing(scale, upMs, curve.settle), timing(1, downMs, curve.settle));
}

function shaking() {
  const steps = shakeSteps();
  const stepMs = feedback.shake.duration / steps.length;
  return inSequence(...steps.map((offset) => timing(offset, stepMs, curve.settle)));
}

/** A scale that pops each time the flag turns true. */
export function usePopValue(isOn: boolean): SharedValue<number> {
  const { pop } = useMotion();
  const scale = useSharedValue(1);
  useTurnedOn(isOn, () => pop && scale.set(popping()));
  return scale;
}

export function useSelectPop(isSelected: boolean) {
  const scale = usePopValue(isSelected);
  return useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
}

/** A style that shakes its view each time the flag turns true. */
export function useShakeOn(isWrong: boolean) {
  const { shake } = useMotion();
  const offset = useSharedValue(0);
  useTurnedOn(isWrong, () => offset.set(shake ? shaking() : 0));
  return useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
}

type AnswerResult = 'right' | 'wrong' | 'idle';

/** A style that pops when an answer turns out right, and shakes when it turns out wrong. */
export function useAnswerFeedback(result: AnswerResult) {
  const { pop, shake } = useMotion();
  const offset = useSharedValue(0);
  const scale = useSharedValue(1);
  const last = useRef(result);
  useEffect(() => {
    if (result === last.current) return;
    last.current = result;
    if (result === 'right' && pop) scale.set(popping());
    if (result === 'wrong' && shake) offset.set(shaking());
  }, [result]);
  return useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }, { scale: scale.get() }] }));
}

type Props = { result: AnswerResult; children: ReactNode; style?: StyleProp<ViewStyle> };

export function AnswerFeedback({ result, children, style }: Props) {
  const motion = useAnswerFeedback(result);
  return <Animated.View style={[style, motion]}>{children}</Animated.View>;
}
