// The motion of the second design system, for kits and screens. Nothing in src/design imports this file: it brings
// along more than any one part needs.

export { ENERGY, energyTime } from '@/design/glass/energy';
export { EnergyRim } from '@/design/glass/EnergyRim';
export { LiquidRing, PrismEdge, PrismHex } from '@/design/glass/PrismShapes';
export { Ascend, Grow } from './Ascend';
export { Breathe } from './Breathe';
export { useButtonRun } from './buttonRun';
export { AlongPath, FlashAt, PulseAt, useLoopClock } from './clockEffects';
export { CountRoll } from './CountRoll';
export { Drift, driftFor } from './Drift';
export { Enter, enterAt, useStagger } from './Enter';
export { FillBar } from './FillBar';
export { MessageFlash, MessageIn } from './MessageIn';
export { MotionList, MotionRow } from './MotionList';
export * as motionTokens from './motionTokens';
export { canSend, dampingRatio, motionPlan, nextButtonState, settleMs, staggerOf } from './motionTokens';
export { dashArray, dashOffsetAt, polylineLength, polylinePath, windowArriving, windowAt } from './paths';
export { AnswerFeedback, useAnswerFeedback, usePopValue, useSelectPop, useShakeOn } from './pops';
export { Press, usePress } from './Press';
export { Pulse, PulseRings } from './Pulse';
export { useReduceMotion } from './reducedMotion';
export { Rise, RISE_MS } from './Rise';
export { RunLight } from './RunLight';
export { Shimmer } from './Shimmer';
export { useSlidingPill, useSlidingUnderline } from './slidingMark';
export { DrawnTick, StateMark, TurningArc } from './StateMark';
export { Swap } from './Swap';
export { useToggleThumb, useTurn } from './toggles';
export { useAwake } from './useAwake';
export { useFreshIds } from './useFreshIds';
export { easing, timed, travel, useMotion } from './useMotion';
export { useSheetMotion } from './useSheetMotion';
