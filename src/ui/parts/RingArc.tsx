import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedProps } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { ringGeometry, ringOffset } from '@/design/motion/maths';

type Props = {
  /** How much of the ring is closed, from 0 to 1. */
  shown: SharedValue<number>;
  size: number;
  stroke: number;
  colour: string;
  /** Of the whole ring beneath. */
  track: string;
};

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

/** A ring that closes from the top. It lies over its parent, which has its size. */
export function RingArc({ shown, size, stroke, colour, track }: Props) {
  const { r, circumference } = ringGeometry(size, stroke);
  const drawing = useAnimatedProps(() => ({
    strokeDashoffset: ringOffset(circumference, shown.get()),
    strokeOpacity: shown.get() > 0 ? 1 : 0, // the round ends of nothing would still be a dot
  }));
  const circle = { cx: size / 2, cy: size / 2, r, strokeWidth: stroke, fill: 'none' };
  return (
    <Svg width={size} height={size} aria-hidden style={[styles.ring]}>
      <Circle {...circle} stroke={track} />
      <AnimatedCircle
        {...circle}
        stroke={colour}
        strokeLinecap="round"
        strokeDasharray={[circumference, circumference]}
        animatedProps={drawing}
      />
    </Svg>
  );
}

const styles = StyleSheet.create({ ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] } });
