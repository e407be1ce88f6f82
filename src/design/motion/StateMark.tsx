import { useEffect } from 'react';
import Animated, { useAnimatedProps, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import Svg, { Circle, Polyline } from 'react-native-svg';
import { type Curve, timing } from './animations';
import { type ButtonState, answer, curve } from './motionTokens';
import { useLoop } from './useLoop';
import { useMotion } from './useMotion';

const AnimatedPolyline = Animated.createAnimatedComponent(Polyline);

/** As long as the drawn tick, and a little more. */
const TICK = 20;

type Props = { size?: number; color: string };

type TickProps = Props & { strokeWidth?: number; by?: Curve };

/** A tick that draws itself. */
export function DrawnTick({ size = 18, color, strokeWidth = size < 16 ? 2.2 : 2, by = curve.settle }: TickProps) {
  const { travel } = useMotion();
  const drawn = useSharedValue(travel ? 0 : 1);
  useEffect(() => {
    if (travel) drawn.set(timing(1, answer.tick, by));
  }, []);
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

/** An arc that turns while something is under way. A track shows the whole circle beneath it. */
export function TurningArc({ size = 18, color, track }: Props & { track?: string }) {
  const t = useLoop({ duration: answer.spin, by: 'linear' });
  const turning = useAnimatedStyle(() => ({ transform: [{ rotate: `${t.get() * 360}deg` }] }));
  const stroke = Math.max(1.5, size / 8);
  const radius = Math.max(0, (size - stroke) / 2);
  const length = 2 * Math.PI * radius;
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth: stroke };
  return (
    <Animated.View style={[{ width: size, height: size }, turning]} aria-hidden>
      <Svg width={size} height={size}>
        {track && <Circle {...circle} stroke={track} />}
        <Circle {...circle} stroke={color} strokeLinecap="round" strokeDasharray={[length * answer.arc, length]} />
      </Svg>
    </Animated.View>
  );
}

/** What a button shows of its action in place of its icon. */
export function StateMark({ state, ...mark }: Props & { state: ButtonState }) {
  if (state === 'busy') return <TurningArc {...mark} />;
  return state === 'done' ? <DrawnTick {...mark} /> : null;
}
