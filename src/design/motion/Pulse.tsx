import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { loops } from './motionTokens';
import { useLoop } from './useLoop';
import { useMotion } from './useMotion';

const { duration, from, to, opacity, border, ruleAlpha, curve } = loops.pulse;

type Props = { size?: number; delay?: number; colour?: string };

/** A ring that grows and fades, over and over. It takes no room; its parent's alignment places it. */
export function Pulse({ size = loops.pulse.size, delay, colour }: Props) {
  const plan = useMotion();
  const { accentA } = useDev2();
  const t = useLoop({ duration, by: curve, delay });
  const growing = useAnimatedStyle(() => ({
    opacity: opacity * (1 - t.get()),
    transform: [{ scale: from + (to - from) * t.get() }],
  }));
  if (!plan.loops) return null;
  const ring = {
    position: 'absolute',
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: border,
    borderColor: colour ?? accentA(ruleAlpha),
  } as const;
  return <Animated.View style={[ring, growing]} pointerEvents="none" aria-hidden />;
}

/** Two rings, one half a cycle after the other. */
export function PulseRings(props: Omit<Props, 'delay'>) {
  return (
    <>
      <Pulse {...props} />
      <Pulse {...props} delay={loops.pulse.delay} />
    </>
  );
}
