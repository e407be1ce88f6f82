import { useEffect } from 'react';
import Animated, { useAnimatedProps, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import Svg, { Circle, Polyline } from 'react-native-svg';
import { type ButtonState, answer } from './motionTokens';
import { useLoop } from './useLoop';
import { timed, useMotion } from './useMotion';

const AnimatedPolyline = Animated.createAnimatedComponent(Polyline);

/** As long as the drawn tick, and a little more. */
const TICK = 20;

type Props = { size?: number; color: string };

/** A tick that draws itself. */
export function DrawnTick({ size = 18, color, strokeWidth = size < 16 ? 2.2 : 2 }: Props & { strokeWidth?: number }) {
  const plan = useMotion();
  const drawn = useSharedValue(plan.travel ? 0 : 1);
  useEffect(() => drawn.set(timed(1, answer.tick, plan)), []);
  const drawing = useAnimatedProps(() => ({ strokeDashoffset: TICK * (1 - drawn.get()) }));
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <AnimatedPolyline
        points="5,12.6 9.2,16.8 19,7"
        fill="none"
        stroke={color}
        strokeWidth={strokeWidth}
        strokeLinecap="round"
        strokeLinejoin="round"
        strokeDasharray={[TICK, TICK]}
        animatedProps={drawing}
      />
    </Svg>
  );
}

/** An arc that turns while something is under way. */
export function TurningArc({ size = 18, color }: Props) {
  const t = useLoop({ duration: answer.spin, by: 'linear' });
  const turning = useAnimatedStyle(() => ({ transform: [{ rotate: `${t.get() * 360}deg` }] }));
  const stroke = Math.max(1.5, size / 8);
  const radius = Math.max(0, (size - stroke) / 2);
  const length = 2 * Math.PI * radius;
  return (
    <Animated.View style={[{ width: size, height: size }, turning]} aria-hidden>
      <Svg width={size} height={size}>
        <Circle
          cx={size / 2}
          cy={size / 2}
          r={radius}
          fill="none"
          stroke={color}
          strokeWidth={stroke}
          strokeLinecap="round"
          strokeDasharray={[length * answer.arc, length]}
        />
      </Svg>
    </Animated.View>
  );
}

/** What a button shows of its action in place of its icon. */
export function StateMark({ state, ...mark }: Props & { state: ButtonState }) {
  if (state === 'busy') return <TurningArc {...mark} />;
  return state === 'done' ? <DrawnTick {...mark} /> : null;
}
