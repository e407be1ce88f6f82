import type { ScrollView } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { type AnimatedRef, type SharedValue, scrollTo } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { settling } from '@/design/motion/classic/springs';
import { dragScrolls, dragStays, dropPress, followTouches } from '@/platform/screen/drag';
import { AT_END, overscrollStep, rubberBand, rubberBandInverse, scrollMax } from './rubberBand';

/** The stretch from which a release starts a refresh, in dp. */
export const REFRESH_AT = 72;

/** The stretch that is held while a refresh runs, in dp. */
export const REFRESH_HOLD = 52;

export type Phase = 'idle' | 'pull' | 'ready' | 'busy';

// The levels of `armed`, and the phases that tell of them.
const NOTHING = 0;
const PULLING = 1;
const READY = 2;
const phases: Phase[] = ['idle', 'pull', 'ready'];

/** Numbers of the interface thread, all 0 at first. */
type PullValues = {
  contentHeight: SharedValue<number>;
  height: SharedValue<number>;
  /** How far the finger has moved down since it touched the screen. */
  finger: SharedValue<number>;
  /** How far it has pulled past an end: positive past the top, negative past the bottom. */
  pull: SharedValue<number>;
  /** How far the content has moved for that. */
  stretch: SharedValue<number>;
  /** The scroll offset at which the pull began. */
  rest: SharedValue<number>;
  armed: SharedValue<number>;
  /** 1 while a refresh runs. */
  busy: SharedValue<number>;
  /** 1 while the drag belongs to what it began on. */
  staying: SharedValue<number>;
};

type Options = {
  ref: AnimatedRef<ScrollView>;
  offset: SharedValue<number>;
  on: boolean;
  top: boolean;
  bottom: boolean;
  canRefresh: boolean;
  setPhase: (phase: Phase) => void;
};

/** The gestures that stretch a scroll view. They run on the interface thread and tell the other only of a new phase. */
export function pullGesture(values: PullValues, { ref, offset, on, top, bottom, canRefresh, setPhase }: Options) {
  const { contentHeight, height, finger, pull, stretch, rest, armed, busy, staying } = values;

  function arm(level: number) {
    'worklet';
    if (!canRefresh || level === armed.get()) return;
    armed.set(level);
    scheduleOnRN(setPhase, phases[level] ?? 'idle');
  }

  function letGo() {
    'worklet';
    pull.set(0);
    if (busy.get()) return stretch.set(settling(REFRESH_HOLD));
    arm(NOTHING);
    if (stretch.get() !== 0) stretch.set(settling(0));
  }

  function end() {
    'worklet';
    if (armed.get() === READY) {
      armed.set(NOTHING);
      busy.set(1);
      scheduleOnRN(setPhase, 'busy');
    }
    letGo();
  }

  function begin(distance: number) {
    'worklet';
    finger.set(distance);
    const max = scrollMax(contentHeight.get(), height.get());
    const isAtEnd = stretch.get() > 0 ? offset.get() <= AT_END : offset.get() >= max - AT_END;
    pull.set(isAtEnd ? rubberBandInverse(stretch.get(), height.get() || 1) : 0);
    rest.set(offset.get());
  }

  function move(distance: number) {
    'worklet';
    const dy = distance - finger.get();
    finger.set(distance);
    const size = height.get() || 1;
    const max = scrollMax(contentHeight.get(), height.get());
    const before = pull.get();
    let now = overscrollStep(before, dy, offset.get(), max, { top, bottom });
    if (before === 0) {
      if (now === 0) return;
      now += rubberBandInverse(stretch.get(), size); // it may still be on its way back
      rest.set(offset.get());
    }
    // Rows that come in below the last one stay out of sight until the finger lets go.
    const place = Math.min(rest.get(), max);
    if (now !== 0 && Math.abs(offset.get() - place) > AT_END) {
      if (!dragScrolls) return letGo(); // who scrolls by other means has the say
      scrollTo(ref, 0, place, false);
    }
    const moved = rubberBand(now, size);
    pull.set(now);
    stretch.set(moved);
    if (!busy.get()) arm(moved >= REFRESH_AT ? READY : moved > 1 ? PULLING : NOTHING);
  }

  const native = Gesture.Native();
  const pan = Gesture.Pan()
    .enabled(on)
    .activeOffsetY([-6, 6])
    .failOffsetX([-24, 24])
    .simultaneousWithExternalGesture(native)
    .onBegin(({ absoluteX, absoluteY }) => {
      staying.set(dragStays(absoluteX, absoluteY) ? 1 : 0);
    })
    .onStart(({ translationY }) => {
      if (!staying.get()) begin(translationY);
    })
    .onUpdate(({ translationY }) => {
      if (!staying.get()) move(translationY);
    })
    .onEnd(() => {
      if (staying.get()) return;
      if (pull.get() !== 0) dropPress();
      end();
    });
  return { gesture: { native, pan }, touches: on ? followTouches({ begin, move, end }) : {} };
}
