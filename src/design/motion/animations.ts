import {
  cubicBezier,
  Easing,
  ReduceMotion,
  type WithSpringConfig,
  withDelay,
  withRepeat,
  withSequence,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

// The animation library would leave out every animation under reduced motion, also the dimming of a press, and it only
// knows how the phone was set when the app started. So it is never asked: whoever starts one of these has decided.

/** The two control points of a cubic Bézier curve. */
export type Curve = readonly [number, number, number, number];

/** A timing without a curve takes the library's own. */
export function timing(target: number, duration: number, curve?: Curve): number {
  const easing = curve && Easing.bezier(...curve);
  return withTiming(target, { duration, ...(easing && { easing }), reduceMotion: ReduceMotion.Never });
}

export function springing(target: number, spring: WithSpringConfig): number {
  return withSpring(target, { ...spring, reduceMotion: ReduceMotion.Never });
}

export function inSequence(...animations: number[]): number {
  return withSequence(ReduceMotion.Never, ...animations);
}

export function after(delay: number, animation: number): number {
  return withDelay(delay, animation, ReduceMotion.Never);
}

/** Each time begins where the first one did. */
export function overAndOver(animation: number): number {
  return withRepeat(animation, -1, false, undefined, ReduceMotion.Never);
}

/** A round of steps over and over. It may begin anywhere: each further round begins where the last step ends. */
export function roundAndRound(steps: () => number[]): number {
  return inSequence(...steps(), overAndOver(inSequence(...steps())));
}

/** A curve for what the phone or the browser moves by itself, without a script that runs for each frame. */
export const cssCurve = ([x1, y1, x2, y2]: Curve) => cubicBezier(x1, y1, x2, y2);
