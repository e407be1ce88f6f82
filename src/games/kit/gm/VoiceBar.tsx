import { View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useLoop } from '@/design/motion/useLoop';
import { useMotion } from '@/design/motion/useMotion';
import { useGM } from '../look/gameLook';

/** Of a talking bar: how long half a bounce takes, and how much later its neighbour begins. In ms. */
export const VOICE_MOTION = { beat: 320, ripple: 60 };

/** The bars beside somebody who talks. */
export const VOICE_BARS = [5, 10, 7, 12, 6];

type Props = {
  /** The height. */
  h: number;
  /** The place among the others. */
  i: number;
  on: boolean;
};

export function VoiceBar({ h, i, on }: Props) {
  const { live } = useGM();
  const { loops } = useMotion();
  const bar = { width: 2, height: h, borderRadius: 1, backgroundColor: live.bg, transformOrigin: 'bottom' };
  return on && loops ? <Bouncing bar={bar} i={i} /> : <View style={bar} />;
}

function Bouncing({ bar, i }: { bar: object; i: number }) {
  const t = useLoop({ duration: 2 * VOICE_MOTION.beat, by: 'linear', delay: i * VOICE_MOTION.ripple });
  const bouncing = useAnimatedStyle(() => {
    const part = 1 - Math.abs(1 - 2 * t.get()); // down and up again
    const eased = part < 0.5 ? 2 * part ** 2 : 1 - 2 * (1 - part) ** 2;
    return { transform: [{ scaleY: 1 - 0.6 * eased }] };
  });
  return <Animated.View style={[bar, bouncing]} />;
}
