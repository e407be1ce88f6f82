import type { ReactNode } from 'react';
import Animated, { type SharedValue, useAnimatedProps, useAnimatedStyle } from 'react-native-reanimated';
import { G, Path } from 'react-native-svg';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { loops } from './motionTokens';
import { dashArray, dashOffsetAt, windowAt } from './paths';
import { useLoopTime } from './useLoopTime';
import { useMotion } from './useMotion';

const AnimatedPath = Animated.createAnimatedComponent(Path);
const { pulse } = loops;

/** Goes from 0 to 1 in this many ms, over and over. */
type LoopClock = SharedValue<number>;

/** One clock for effects that play together. There is none while loops are off. */
export function useLoopClock(duration: number): LoopClock | null {
  const plan = useMotion();
  const tick = (t: number, dtMs: number) => {
    'worklet';
    return (t + dtMs / duration) % 1;
  };
  const clock = useLoopTime({ tick, still: 0 });
  return plan.loops ? clock : null;
}

type Clocked = { clock: LoopClock | null };

type DashProps = {
  /** The path, and how long it is. */
  d: string;
  length: number;
  /** The clock's values between which the dash is on its way; see `windowArriving`. */
  from: number;
  to: number;
  tail?: number;
  colour?: string;
  width?: number;
};

/** A glowing dash that travels along a path of the drawing around it. */
export function AlongPath({ clock, ...dash }: Clocked & DashProps) {
  return clock && <Dash clock={clock} {...dash} />;
}

function Dash({ clock, d, length, from, to, tail = 34, colour, width = 1.6 }: { clock: LoopClock } & DashProps) {
  const { accent } = useDev2();
  const travelling = useAnimatedProps(() => {
    const w = windowAt(clock.get(), from, to);
    const eased = w < 0.5 ? 2 * w * w : 1 - (2 - 2 * w) ** 2 / 2;
    return {
      strokeDashoffset: dashOffsetAt(eased, length, tail),
      opacity: w > 0 && w < 1 ? Math.min(1, 10 * w) : 0,
    };
  });
  const stroke = {
    d,
    fill: 'none',
    stroke: colour ?? accent.base,
    strokeDasharray: dashArray(length, tail),
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
    animatedProps: travelling,
  } as const;
  return (
    <G>
      <AnimatedPath {...stroke} strokeOpacity={0.28} strokeWidth={4 * width} />
      <AnimatedPath {...stroke} strokeWidth={width} />
    </G>
  );
}

type PulseProps = {
  /** The clock's value at which the ring starts. */
  at: number;
  /** The clock's duration. */
  cycle: number;
  size?: number;
  colour?: string;
  fill?: string;
};

/** One ring of a pulse in each loop. */
export function PulseAt({ clock, ...ring }: Clocked & PulseProps) {
  return clock && <Ring clock={clock} {...ring} />;
}

function Ring({ clock, at, cycle, size = pulse.size, colour, fill }: { clock: LoopClock } & PulseProps) {
  const { accentA } = useDev2();
  const { duration, from, to, opacity } = pulse;
  const growing = useAnimatedStyle(() => {
    const w = windowAt(clock.get(), at, at + duration / cycle);
    const eased = 1 - (1 - w) ** 3;
    return {
      opacity: w > 0 && w < 1 ? opacity * (1 - eased) : 0,
      transform: [{ scale: from + (to - from) * eased }],
    };
  });
  const ring = {
    position: 'absolute',
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: pulse.border,
    borderColor: colour ?? accentA(pulse.ruleAlpha),
    backgroundColor: fill,
  } as const;
  return <Animated.View style={[ring, growing]} pointerEvents="none" aria-hidden />;
}

type FlashProps = {
  at: number;
  /** How much of the loop it takes. */
  span?: number;
  scale?: number;
  children: ReactNode;
};

/** Lets its children swell for a moment in each loop. */
export function FlashAt({ clock, at, span = 0.06, scale = 1.35, children }: Clocked & FlashProps) {
  const swelling = useAnimatedStyle(() => {
    const w = windowAt(clock?.get() ?? 0, at, at + span);
    return { transform: [{ scale: 1 + (scale - 1) * (w < 1 ? Math.sin(Math.PI * w) : 0) }] };
  });
  return <Animated.View style={swelling}>{children}</Animated.View>;
}
