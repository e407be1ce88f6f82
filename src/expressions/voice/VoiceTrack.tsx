import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { adjustable } from '@/platform/keys/adjustable';
import { dropPress } from '@/platform/screen/drag';
import { positionSpoken, secondsAt, stepTime } from '../playback';
import type { VoicePlaybackState } from './useVoicePlayback';

/** Seconds that a screen reader or an arrow key goes at a time. */
const STEP = 5;
/** A finger that has moved this far sideways drags; one that moves up or down scrolls. In dp. */
const SLACK = 8;

type Props = { voice: VoicePlaybackState; style?: StyleProp<ViewStyle>; children: ReactNode };

/** Where a finger sets the place of a voice note. What it holds is only seen. */
export function VoiceTrack({ voice, style, children }: Props) {
  const { can, place, duration, width, track, goTo } = voice;
  const secondsOf = ({ x }: { x: number }) => secondsAt(x, width, duration);
  const pan = Gesture.Pan()
    .runOnJS(true)
    .enabled(can)
    .activeOffsetX([-SLACK, SLACK])
    .failOffsetY([-SLACK, SLACK])
    .onBegin((finger) => track.drag(secondsOf(finger)))
    .onUpdate((finger) => track.drag(secondsOf(finger)))
    .onEnd((finger, isDone) => isDone && release(finger))
    .onFinalize(() => track.drag(null));
  const tap = Gesture.Tap()
    .runOnJS(true)
    .enabled(can)
    .maxDistance(SLACK)
    .onEnd((finger, isDone) => isDone && release(finger));

  function release(finger: { x: number }) {
    dropPress(); // the message around can be pressed too
    goTo(secondsOf(finger));
  }

  const spoken = can
    ? {
        ...adjustable((direction) => goTo(stepTime(place, direction * STEP, duration))).view,
        accessibilityActions: [
          { name: 'increment', label: `Forward ${STEP} seconds` },
          { name: 'decrement', label: `Back ${STEP} seconds` },
        ],
        accessibilityLabel: 'Position in the voice note',
        'aria-valuemin': 0,
        'aria-valuemax': Math.round(duration),
        'aria-valuenow': Math.round(place),
        'aria-valuetext': positionSpoken(place, duration),
      }
    : { 'aria-hidden': true };
  return (
    <GestureDetector gesture={Gesture.Race(pan, tap)} touchAction="pan-y">
      <View {...spoken} onLayout={({ nativeEvent }) => track.setWidth(nativeEvent.layout.width)} style={style}>
        {children}
      </View>
    </GestureDetector>
  );
}
