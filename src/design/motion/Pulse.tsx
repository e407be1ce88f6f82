import Animated from 'react-native-reanimated';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { cssCurve } from './animations';
import { curve, loops } from './motionTokens';
import { useAwake } from './useAwake';
import { useMotion } from './useMotion';

const { duration, from, to, opacity, border, ruleAlpha, curve: by } = loops.pulse;

const GROWING = {
  opacity: 0, // until its turn comes
  animationName: { from: { opacity, transform: [{ scale: from }] }, to: { opacity: 0, transform: [{ scale: to }] } },
  animationDuration: duration,
  animationIterationCount: 'infinite',
  animationTimingFunction: cssCurve(curve[by]),
} as const;

type Props = { size?: number; delay?: number; colour?: string };

/** A ring that grows and fades, over and over. It takes no room; its parent's alignment places it. */
export function Pulse({ size = loops.pulse.size, delay = 0, colour }: Props) {
  const plan = useMotion();
  const { accentA } = useDev2();
  const isAwake = useAwake();
  if (!plan.loops) return null;
  const ring = {
    position: 'absolute',
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: border,
    borderColor: colour ?? accentA(ruleAlpha),
  } as const;
  return (
    <Animated.View
      style={[ring, GROWING, { animationDelay: delay, animationPlayState: isAwake ? 'running' : 'paused' }]}
      pointerEvents="none"
      aria-hidden
    />
  );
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
