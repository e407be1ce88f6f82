/*
 * Shows a bar with two grips for picking part of a video, and reports the part picked. During a
 * drag the grip works out the range on the interface thread and writes it to `held`, from which
 * the window, the shades and both grips are placed without a React render. Now and then it also
 * reports to the React side, where the `shown` store redraws the clocks. The parent hears of a new
 * range through `onChange` when a drag ends or a step is made, and its `range` prop then flows
 * back into `held` and `shown`.
 */
import { useEffect, useState } from 'react';
import { AccessibilityInfo, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { adjustable } from '@/platform/keys/adjustable';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { createStore, type Store, useStore } from '@/store';
import {
  clockLabel,
  keepsLabel,
  moveEdge,
  msToX,
  spanLabel,
  stepEdge,
  stripFrameCount,
  type TrimEdge,
  type TrimRange,
} from './trimRules';
import { useFilmstrip } from './useFilmstrip';

const HEIGHT = control.touchMin;
/** At each end of the track, for a finger to take hold of. */
const GRIP = 32;
/** How far an edge travels between two reports, in ms of the video. */
const SEND_MS = 100;

type Props = {
  lengthMs: number;
  range: TrimRange;
  /**
   * Called when a finger lets go and at each step, not while an edge is moving; `onScrub` follows
   * the movement.
   */
  onChange: (range: TrimRange) => void;
  /** Where the edge is that a finger moves; null when it has let go. */
  onScrub?: (ms: number | null) => void;
  disabled?: boolean;
  /** For the pictures on the bar, with the width of one in terms of its height. */
  uri?: string;
  aspect?: number;
};

/** Lets the user choose the part of a video to share. */
export function TrimBar({ lengthMs, range, onChange, onScrub, disabled = false, uri, aspect }: Props) {
  const { c } = useTheme();
  // The width between the grips, which stands for the whole video. It is 0 until layout, and until
  // then there are no pictures and no drags.
  const [track, setTrack] = useState(0);
  const [shown] = useState(() => createStore(range)); // follows a finger, and only the clocks are drawn anew for it
  const held = useSharedValue(range);
  const frames = useFilmstrip(uri, lengthMs, stripFrameCount(track, HEIGHT, aspect), HEIGHT);

  const { startMs, endMs } = range;
  // Depends on the two times, not on the object, so a parent that passes a new object with equal
  // times doesn't reset a drag under way. A new length resets both copies even if the times are
  // the same.
  useEffect(() => {
    held.set({ startMs, endMs });
    shown.set({ startMs, endMs });
  }, [held, shown, startMs, endMs, lengthMs]);

  function move(next: TrimRange, edge: TrimEdge) {
    shown.set(next);
    onScrub?.(edge === 'start' ? next.startMs : next.endMs);
  }
  // Sends the full final range, as the last movements may have been too small for `move` to be
  // told of them.
  function release(next: TrimRange) {
    shown.set(next);
    onScrub?.(null);
    onChange(next);
  }
  function step(edge: TrimEdge, direction: 1 | -1) {
    if (disabled) return;
    // Starts from `shown`, which is set at once, so quick steps add up even before the parent has
    // passed a new `range`. `held` isn't set here: the edges move when the new prop reaches the
    // effect above.
    const next = stepEdge(shown.get(), edge, direction, lengthMs);
    shown.set(next);
    onChange(next);
    const said = edge === 'start' ? `Starts at ${clockLabel(next.startMs)}` : `Ends at ${clockLabel(next.endMs)}`;
    AccessibilityInfo.announceForAccessibility(`${said}. Keeps ${spanLabel(next)}`);
  }

  const bar = { held, track, lengthMs };
  const grip = { ...bar, range, disabled, onMove: move, onRelease: release, onStep: step };
  return (
    <View style={[styles.whole, disabled && styles.dimmed]}>
      <View
        onLayout={({ nativeEvent }) => setTrack(Math.max(0, nativeEvent.layout.width - 2 * GRIP))}
        style={styles.bar}
      >
        <View aria-hidden style={[styles.strip, { backgroundColor: alpha(c['ink.on'], 0.25) }]}>
          {track > 0 &&
            frames.map((frame) => (
              <MovingPicture key={frame} uri={frame} style={{ width: track / frames.length, height: HEIGHT }} />
            ))}
        </View>
        <Window {...bar} isClear={frames.length > 0} />
        <Grip {...grip} edge="start" />
        <Grip {...grip} edge="end" />
      </View>
      <Clocks shown={shown} lengthMs={lengthMs} />
    </View>
  );
}

/**
 * Subscribes to the store by itself, so a report during a drag redraws these three texts and not
 * the whole bar.
 */
function Clocks({ shown, lengthMs }: { shown: Store<TrimRange>; lengthMs: number }) {
  const range = useStore(shown);
  const [start, end] = [clockLabel(range.startMs), clockLabel(range.endMs)];
  return (
    <View style={styles.clocks}>
      <Text variant="micro" tabular role="group" accessibilityLabel={`Starts at ${start}`}>
        {start}
      </Text>
      <Text variant="label" tabular role="group" accessibilityLabel={keepsLabel(range, lengthMs)}>
        {spanLabel(range, lengthMs)}
      </Text>
      <Text variant="micro" tabular role="group" accessibilityLabel={`Ends at ${end}`}>
        {end}
      </Text>
    </View>
  );
}

type Bar = { held: SharedValue<TrimRange>; track: number; lengthMs: number };

/** The chosen part, with the rest darkened. */
function Window({ held, track, lengthMs, isClear }: Bar & { isClear: boolean }) {
  const { c } = useTheme();
  // With a track of 300 and 12 s to 42 s of 75 s, the edges lie at 48 and 168, so the window
  // begins at 32 + 48 = 80 and is 120 wide. The shades take the other 48 and 132.
  const chosen = useAnimatedStyle(() => {
    const from = msToX(held.get().startMs, lengthMs, track);
    return { left: GRIP + from, width: Math.max(0, msToX(held.get().endMs, lengthMs, track) - from) };
  });
  const before = useAnimatedStyle(() => ({ width: msToX(held.get().startMs, lengthMs, track) }));
  const after = useAnimatedStyle(() => ({ width: track - msToX(held.get().endMs, lengthMs, track) }));
  const shade = { backgroundColor: alpha(c['bg.page'], 0.7) };
  return (
    <View style={[StyleSheet.absoluteFill, styles.still]}>
      <Animated.View
        style={[
          styles.window,
          { borderColor: c.gold, backgroundColor: isClear ? 'transparent' : alpha(c.gold, 0.35) },
          chosen,
        ]}
      />
      <Animated.View style={[styles.shade, { left: GRIP }, shade, before]} />
      <Animated.View style={[styles.shade, { right: GRIP }, shade, after]} />
    </View>
  );
}

type GripProps = Bar & {
  edge: TrimEdge;
  range: TrimRange;
  disabled: boolean;
  onMove: (range: TrimRange, edge: TrimEdge) => void;
  onRelease: (range: TrimRange) => void;
  onStep: (edge: TrimEdge, direction: 1 | -1) => void;
};

function Grip({ edge, held, track, lengthMs, range, disabled, onMove, onRelease, onStep }: GripProps) {
  const { c } = useTheme();
  // The range when the finger came down. Each update is reckoned from it, so an edge that was
  // pushed along comes back with the finger: with 30 s at most, 0–30 dragged to an end of 50 gives
  // 20–50, and back at 30 gives 0–30 again.
  const from = useSharedValue(range);
  // The time last reported in this drag. Edges are never below 0, so -1 means none yet and lets
  // the first update through.
  const told = useSharedValue(-1);
  const isStart = edge === 'start';
  // Off while the track is 0, because an update divides by it.
  const drag = Gesture.Pan()
    .minDistance(0)
    .enabled(!disabled && track > 0)
    .onBegin(() => {
      'worklet';
      from.set(held.get());
      told.set(-1);
    })
    .onUpdate(({ translationX }) => {
      'worklet';
      const start = from.get();
      // A finger that moved 30 of 300 along a video of 75 s moves the edge by 7,500 ms.
      const target = (isStart ? start.startMs : start.endMs) + Math.round((translationX / track) * lengthMs);
      const next = moveEdge(start, edge, target, lengthMs);
      // Set before the check below, so the bar follows every update and only the reports are
      // thinned out.
      held.set(next);
      const now = isStart ? next.startMs : next.endMs;
      // Measured in video time, not in time passed. On a track of 300, a 3 s video moves 10 ms per
      // dp and reports about every 10 dp, while a 75 s one moves 250 ms per dp.
      if (told.get() >= 0 && Math.abs(now - told.get()) < SEND_MS) return;
      told.set(now);
      scheduleOnRN(onMove, next, edge);
    })
    .onFinalize(() => {
      'worklet';
      // Runs for a cancelled drag as well as a finished one, so the parent is told in both cases
      // that the finger has let go.
      scheduleOnRN(onRelease, held.get());
    });
  const placed = useAnimatedStyle(() => {
    const { startMs, endMs } = held.get();
    // Both grips stand outside the chosen part: the start grip ends where the window begins, and
    // the end grip begins where it ends. They therefore can't cover each other, however short the
    // part is.
    return { left: isStart ? msToX(startMs, lengthMs, track) : GRIP + msToX(endMs, lengthMs, track) };
  });
  // Taken from the prop, so what a screen reader is given changes after a release or a step, not
  // during the drag.
  const at = isStart ? range.startMs : range.endMs;
  return (
    <GestureDetector gesture={drag} touchAction="none">
      <Animated.View
        {...adjustable((direction) => onStep(edge, direction)).view}
        accessibilityLabel={isStart ? 'Trim start' : 'Trim end'}
        aria-valuemin={0}
        aria-valuemax={Math.round(lengthMs)}
        aria-valuenow={Math.round(at)}
        aria-valuetext={clockLabel(at)}
        style={[styles.grip, isStart && styles.toTheRight, placed]}
      >
        <View style={[styles.handle, isStart ? styles.startHandle : styles.endHandle, { backgroundColor: c.gold }]}>
          <View style={[styles.notch, { backgroundColor: c['bg.page'] }]} />
        </View>
      </Animated.View>
    </GestureDetector>
  );
}

/**
 * The strip and the clocks are inset by `GRIP`, the same offset that the window and the end grip
 * add to `msToX`. They have to change together, or the edges no longer match the pictures.
 */
const styles = StyleSheet.create({
  whole: { gap: space[3] },
  dimmed: { opacity: 0.6 },
  bar: { height: HEIGHT },
  strip: {
    position: 'absolute',
    left: GRIP,
    right: GRIP,
    top: 0,
    bottom: 0,
    flexDirection: 'row',
    borderRadius: radius.sm,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  still: { pointerEvents: 'none' },
  window: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    borderTopWidth: 2 * control.hairline,
    borderBottomWidth: 2 * control.hairline,
  },
  shade: { position: 'absolute', top: 0, bottom: 0 },
  grip: { position: 'absolute', top: 0, width: GRIP, height: HEIGHT, flexDirection: 'row' },
  toTheRight: { justifyContent: 'flex-end' },
  handle: { width: space[7], height: HEIGHT, alignItems: 'center', justifyContent: 'center' },
  startHandle: { borderTopLeftRadius: radius.sm, borderBottomLeftRadius: radius.sm },
  endHandle: { borderTopRightRadius: radius.sm, borderBottomRightRadius: radius.sm },
  notch: { width: 2, height: HEIGHT / 3, borderRadius: radius.full },
  clocks: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: GRIP },
});
