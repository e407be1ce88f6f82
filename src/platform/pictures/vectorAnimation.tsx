/*
 * Plays a Lottie animation in the native view and gives way to `otherwise` when the view reports a
 * failure. The refusal is remembered as the animation object itself, so a different animation gets
 * its own try.
 */
import LottieView, { type AnimationObject } from 'lottie-react-native';
import { type ComponentRef, useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { VectorAnimationProps } from './vectorAnimation.types';

export function VectorAnimation({ animation, loop, replay, otherwise }: VectorAnimationProps) {
  const view = useRef<ComponentRef<typeof LottieView>>(null);
  const [refused, setRefused] = useState<object | null>(null);
  useEffect(() => {
    // At 0 nobody has asked for a replay yet, and `autoPlay` does the first start.
    if (replay === 0) return;
    view.current?.reset();
    view.current?.play();
  }, [replay]);
  if (refused === animation) return otherwise;
  return (
    <LottieView
      ref={view}
      source={animation as AnimationObject}
      autoPlay
      loop={loop}
      onAnimationFailure={() => setRefused(animation)}
      style={StyleSheet.absoluteFill}
    />
  );
}
