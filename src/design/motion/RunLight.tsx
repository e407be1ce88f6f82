import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { loops } from './motionTokens';
import { useAwake } from './useAwake';
import { useMotion } from './useMotion';

const { duration, fadeIn, fadeOut, size, glow } = loops.run;

type Props = { length: number; colour: string; delay?: number };

/** A light that runs along the line it is put into, from its start and over this length. */
export function RunLight({ length, colour, delay = 0 }: Props) {
  const plan = useMotion();
  const isAwake = useAwake();
  if (!plan.loops) return null;
  const at = (share: number, opacity: number) => ({ opacity, transform: [{ translateX: share * length }] });
  const running = {
    opacity: 0, // until its turn comes
    animationName: {
      '0%': at(0, 0),
      [`${fadeIn * 100}%`]: at(fadeIn, 1),
      [`${fadeOut * 100}%`]: at(fadeOut, 1),
      '100%': at(1, 0),
    },
    animationDuration: duration,
    animationDelay: delay,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
    animationPlayState: isAwake ? 'running' : 'paused',
  } as const;
  const light = { backgroundColor: colour, boxShadow: `0 0 ${glow}px 2px ${colour}` };
  return <Animated.View style={[styles.dot, light, running]} pointerEvents="none" aria-hidden />;
}

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    left: -size / 2,
    top: '50%',
    marginTop: -size / 2,
    width: size,
    height: size,
    borderRadius: size / 2,
  },
});
