/*
 * Draws the control row of a video: play or pause, elapsed time, a track to seek on, the duration
 * and the playback speed. One call of useVideoControls holds the state for the whole row, and the
 * track gets that same object, so the clock, bar and knob agree while a finger is seeking. The
 * track turns finger positions into fractions of its measured width, and passes keyboard and
 * screen reader steps on in seconds.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import {
  clock,
  fractionAt,
  nextSpeed,
  positionSpoken,
  progressOf,
  speedLabel,
  speedSpoken,
} from '@/expressions/playback';
import { adjustable } from '@/platform/keys/adjustable';
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { IconButton } from '@/ui/classic/IconButton';
import { IconPause, IconPlay } from '@/ui/dev2/icons';
import { PillButton } from '@/ui/parts/PillButton';
import { useVideoControls } from './useVideoControls';

/** Seconds that a screen reader or an arrow key goes at a time. */
const STEP = 10;
/**
 * The knob's size in dp, also used for its radius and to centre it on the position.
 */
const KNOB = 14;

/** Plays, pauses, seeks, and sets how fast every video of the app runs. */
export function VideoControls({ player }: { player: VideoPlayer }) {
  const { c } = useTheme();
  // Called once here and handed down; a second call in the track would keep a scrubbing state of
  // its own.
  const controls = useVideoControls(player);
  const { duration, playing, time, speed, setSpeed } = controls;
  return (
    <View style={styles.row}>
      <IconButton
        variant="plain"
        icon={playing ? IconPause : IconPlay}
        accessibilityLabel={playing ? 'Pause' : 'Play'}
        onPress={() => void controls.toggle()}
      />
      <Text variant="meta" tabular style={[styles.time, styles.toTheRight]}>
        {clock(time)}
      </Text>
      <Track controls={controls} />
      <Text variant="meta" tabular color={c['text.muted']} style={styles.time}>
        {clock(duration)}
      </Text>
      <PillButton
        look={{
          box: [styles.speed, { borderColor: c['rule.strong'] }],
          text: classicText('meta', { tabular: true }),
          ink: c['text.primary'],
          maxGrowth: 1.5,
          press: PressScale,
        }}
        label={speedLabel(speed)}
        accessibilityLabel={`Playback speed, ${speedSpoken(speed)}`}
        accessibilityHint="Changes the speed for every video"
        onPress={() => setSpeed(nextSpeed(speed))}
      />
    </View>
  );
}

function Track({ controls }: { controls: ReturnType<typeof useVideoControls> }) {
  const { c } = useTheme();
  // Zero until the first layout, and needed both to turn a finger's x into a fraction and to place
  // the knob. With a width of 200 and a progress of 0.5 the knob's left edge is at 93, which puts
  // its centre at 100.
  const [width, setWidth] = useState(0);
  const { time, duration, isScrubbing } = controls;
  const progress = progressOf(time, duration);
  // The callbacks run on the JS thread because they call ordinary functions of the controls. With
  // no minimum distance, a press needn't travel before it counts as seeking. A seek goes through
  // begin, move and end in that order, each with the fraction under the finger.
  const pan = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .onStart(({ x }) => controls.begin(fractionAt(x, width)))
    .onUpdate(({ x }) => controls.move(fractionAt(x, width)))
    .onEnd(({ x }) => controls.end(fractionAt(x, width)));
  // touchAction "none" keeps a browser from taking the drag for scrolling. The step's direction is
  // multiplied by STEP, so -1 goes back 10 seconds, in keeping with the labels of the
  // accessibility actions.
  return (
    <GestureDetector gesture={pan} touchAction="none">
      <View
        {...adjustable((direction) => controls.step(direction * STEP)).view}
        accessibilityActions={[
          { name: 'increment', label: `Forward ${STEP} seconds` },
          { name: 'decrement', label: `Back ${STEP} seconds` },
        ]}
        accessibilityLabel="Position in the video"
        aria-valuemin={0}
        aria-valuemax={Math.round(duration)}
        aria-valuenow={Math.round(time)}
        aria-valuetext={positionSpoken(time, duration)}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.track}
      >
        <View style={[styles.bar, { backgroundColor: c['rule.strong'] }]}>
          <View style={[styles.played, { width: `${progress * 100}%`, backgroundColor: c['text.primary'] }]} />
        </View>
        <View
          style={[
            styles.knob,
            { left: progress * width - KNOB / 2, backgroundColor: c['text.primary'] },
            isScrubbing && styles.held,
          ]}
        />
      </View>
    </GestureDetector>
  );
}

/**
 * The track is as tall as a touch target although its bar is only 3 high, so it can be hit with a
 * finger. The knob takes no touches, which leaves them to the track. The minimum widths keep the
 * track from changing size as the times and the speed label change.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  time: { minWidth: 34 },
  toTheRight: { textAlign: 'right' },
  track: { flex: 1, marginHorizontal: space[2], height: control.touchMin, justifyContent: 'center' },
  bar: { height: 3, borderRadius: radius.full, overflow: 'hidden' },
  played: { height: '100%' },
  knob: { position: 'absolute', width: KNOB, height: KNOB, borderRadius: KNOB / 2, pointerEvents: 'none' },
  held: { transform: [{ scale: 1.3 }] },
  speed: { minHeight: 24, minWidth: 46, paddingVertical: 0, paddingHorizontal: 0, borderWidth: control.hairline },
});
