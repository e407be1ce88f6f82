import { loop } from '@/design/tokens/dev2Scales';
import { doodleDrift } from '@/design/tokens/grounds';
import type { Curve } from './animations';
import { shakeOffsets, staggerDelay } from './maths';

// Times are in ms, distances in dp, speeds in dp a second.

/** Easings, each by the two control points of a cubic Bézier curve. */
export const curve = {
  linear: [0, 0, 1, 1],
  easeOut: [0, 0, 0.58, 1],
  easeInOut: [0.42, 0, 0.58, 1],
  ease: [0.25, 0.1, 0.25, 1],
  /** For what moves once. */
  settle: [0.2, 0.8, 0.2, 1],
} satisfies Record<string, Curve>;

export type CurveName = keyof typeof curve;

export const dur = { fast: 150, base: 220, slow: 320 };

export type Spring = { stiffness: number; damping: number; mass: number };

export const springs = {
  press: { stiffness: 420, damping: 40, mass: 1 },
  slide: { stiffness: 320, damping: 34, mass: 1 },
  toggle: { stiffness: 360, damping: 36, mass: 1 },
  sheet: { stiffness: 220, damping: 28, mass: 1 },
} satisfies Record<string, Spring>;

export type SpringName = keyof typeof springs;

/** At full press. */
export const press = {
  scale: 0.97,
  /** Of the opacity at rest. */
  opacity: 0.86,
  /** Under reduced motion the release takes as long. */
  inMs: dur.fast,
};

/** Things that come in one after the other. */
export const enter = {
  duration: 280,
  rise: 10,
  stagger: loop.stagger,
  /** From this position on all wait equally long. */
  staggerCap: 10,
};

export const sheet = {
  closeMs: dur.base,
  scrimMs: dur.base,
  /** A sheet let go of further down than this share of its height closes, and so does a faster one. */
  closeAt: 0.35,
  closeSpeed: 900,
};

export const row = {
  enterMs: dur.base,
  exitMs: 180,
  /** Moving when neighbours come or go. */
  layoutMs: dur.base,
  rise: 6,
};

/** A message arriving. */
export const bubble = { duration: 240, rise: 8, fromScale: 0.94 };

/** A message that is pointed out. */
export const flash = { peak: 0.22, inMs: 160, holdMs: 600, outMs: 420 };

/** A digit rolling to the next. */
export const count = { duration: dur.slow };

export const feedback = {
  pop: { scale: 1.08, upMs: 140, downMs: 180 },
  shake: { distance: 6, duration: dur.slow },
};

/** One glyph taking another's place. */
export const swap = { duration: dur.fast, fromScale: 0.6 };

/** A bar filling; `stagger` is the delay for each bar before it. */
export const fill = { duration: 700, stagger: 90 };

/** What a button shows of its action. */
export const answer = {
  /** A turn of the busy arc, which covers this share of its circle. */
  spin: 900,
  arc: 0.28,
  tick: 260,
  /** How long the tick stays. */
  doneHold: 1400,
};

export const loops = {
  /** Rings that grow out of a point. In a pair the second starts `delay` later. */
  pulse: {
    duration: loop.pulse.duration,
    delay: loop.pulse.offset,
    from: loop.pulse.from,
    to: loop.pulse.to,
    opacity: loop.pulse.opacity,
    size: loop.pulse.ring,
    border: 1,
    /** Of the accent, when a ring is given no colour. */
    ruleAlpha: 0.6,
    curve: 'easeOut',
  },
  /** A light running along a line; the fades are shares of the run, `glow` is a blur. */
  run: { duration: 1800, fadeIn: 0.15, fadeOut: 0.85, size: 6, glow: 8 },
  /** Neighbours take turns with the durations. */
  drift: { ...loop.drift, curve: 'easeInOut' },
  /** The band is `span` times as wide as what it sweeps over. Its gradient is clear, brightest, clear at the stops. */
  shimmer: { duration: 1400, span: 4, stops: [0.25, 0.37, 0.63], curve: 'ease' },
  /** The opacity and the scale of a glow; a breath is in and out. */
  breathe: { duration: 3600, from: 0, to: 0.55, scale: 1.08, curve: 'easeInOut' },
  /** Behind a call: a duration for each layer; the ground hangs over each edge of the screen by the share `over`. */
  callDrift: { durations: [17000, 21000, 25000], amplitude: 36, sway: 28, over: 0.15 },
  grow: { from: 0.96, duration: 580 },
  /** The rise is a share of the size. */
  halo: { rise: 0.35, fromScale: 0.86, duration: 900, delay: 120 },
  /** The colours behind a chat: their period, the time between redraws, and the share of the period between both ends. */
  doodleDrift: { cycle: doodleDrift.cycleMs, step: doodleDrift.stepMs, span: doodleDrift.span },
} as const;

/** What moves, and how, as long as the user wants it so. */
export type MotionPlan = {
  reduced: boolean;
  loops: boolean;
  /** Values travel to where they go; otherwise they jump. */
  travel: boolean;
  pressScale: number;
  pressOpacity: number;
  /** A factor for every distance that something rises. */
  rise: number;
  /** What an arriving message grows from. */
  fromScale: number;
  stagger: number;
  pop: boolean;
  shake: boolean;
  roll: boolean;
};

const fullPlan: MotionPlan = {
  reduced: false,
  loops: true,
  travel: true,
  pressScale: press.scale,
  pressOpacity: press.opacity,
  rise: 1,
  fromScale: bubble.fromScale,
  stagger: enter.stagger,
  pop: true,
  shake: true,
  roll: true,
};

const reducedPlan: MotionPlan = {
  reduced: true,
  loops: false,
  travel: false,
  pressScale: 1,
  pressOpacity: press.opacity,
  rise: 0,
  fromScale: 1,
  stagger: 0,
  pop: false,
  shake: false,
  roll: false,
};

/** Always one of the same two, so that effects which depend on the plan run anew only when it changes. */
export function motionPlan(reduced: boolean): MotionPlan {
  return reduced ? reducedPlan : fullPlan;
}

/** How long the entrance at a position in a list waits. */
export function staggerOf(index: number, step: number = enter.stagger, cap = enter.staggerCap): number {
  return staggerDelay(Number.isFinite(index) ? index : 0, step, cap);
}

/** Where a shake goes, one after the other, in equal times. */
export function shakeSteps(distance = feedback.shake.distance): number[] {
  return shakeOffsets(distance);
}

/** A button that runs an action. */
export type ButtonState = 'idle' | 'busy' | 'done' | 'failed';
export type ButtonEvent = 'press' | 'resolve' | 'reject' | 'settle';

const buttonStates: Record<ButtonState, Record<ButtonEvent, ButtonState>> = {
  idle: { press: 'busy', resolve: 'idle', reject: 'idle', settle: 'idle' },
  busy: { press: 'busy', resolve: 'done', reject: 'failed', settle: 'busy' },
  done: { press: 'busy', resolve: 'done', reject: 'done', settle: 'idle' },
  failed: { press: 'busy', resolve: 'failed', reject: 'failed', settle: 'idle' },
};

export function nextButtonState(state: ButtonState, event: ButtonEvent): ButtonState {
  return buttonStates[state][event];
}

/** Whether a press counts. */
export function canSend(state: ButtonState): boolean {
  return state !== 'busy';
}

/** From 1 on a spring doesn't swing over. */
export function dampingRatio({ stiffness, damping, mass }: Spring): number {
  return damping / (2 * Math.sqrt(stiffness * mass));
}

/** About how long a spring takes to come to rest. */
export function settleMs(spring: Spring): number {
  return Math.round(4000 / (dampingRatio(spring) * Math.sqrt(spring.stiffness / spring.mass)));
}
