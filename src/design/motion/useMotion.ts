import { Easing } from 'react-native-reanimated';
import { type Curve, springing, timing } from './animations';
import { type CurveName, type MotionPlan, type SpringName, curve, motionPlan, springs } from './motionTokens';
import { useReduceMotion } from './reducedMotion';

/** What may move now. */
export function useMotion(): MotionPlan {
  return motionPlan(useReduceMotion());
}

/** For timings. */
export function easing(name: CurveName) {
  return Easing.bezier(...(curve[name] as Curve));
}

/** The same curve as a plain function of the progress, also for functions on the interface thread. */
export function easingFn(name: CurveName): (progress: number) => number {
  return Easing.bezierFn(...(curve[name] as Curve));
}

/** What to set an animated value to, for it to spring to the target or, when nothing may travel, to be there. */
export function travel(target: number, spring: SpringName, plan: MotionPlan, velocity = 0): number {
  return plan.travel ? springing(target, { ...springs[spring], velocity }) : target;
}

/** The same with a duration in ms in place of a spring. */
export function timed(target: number, duration: number, plan: MotionPlan, curveName: CurveName = 'settle'): number {
  return plan.travel ? timing(target, duration, curve[curveName]) : target;
}
