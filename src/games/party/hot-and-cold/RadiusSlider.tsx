/*
 * Draws a slider for the size of the play area and turns drags and single steps into a fraction
 * from 0 to 1. The fraction belongs to the parent: a change goes out through onChange and comes
 * back as a prop, which moves the fill and the knob. The slider itself remembers just its width,
 * which it needs to turn a touch into a fraction.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { fractionAt } from '@/expressions/playback';
import { useTrivia } from '@/games/kit/look/gameLook';
import { adjustable } from '@/platform/keys/adjustable';
import { from0To1 } from '@/within';
import { HC_MAX_RADIUS, HC_MIN_RADIUS } from './hotColdRules';

/** 50 m. */
const STEP = 1 / 18;
/**
 * Diameter. Half of it is taken off the knob's left, so that its centre marks the fraction.
 */
const KNOB = 20;

type Props = { fraction: number; /** What it stands for. */ label: string; onChange: (fraction: number) => void };

/** Chooses how large the play area is. It keeps a touch that it has, also on a page that scrolls. */
export function RadiusSlider({ fraction, label, onChange }: Props) {
  const { acc, w } = useTrivia();
  // Zero until the first layout; touches and the knob's place both depend on it.
  const [width, setWidth] = useState(0);
  // The callbacks set React state, so they run on the JS thread. With no minimum distance a plain
  // tap also counts, and onBegin moves the knob before the finger does.
  const drag = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .onBegin(({ x }) => onChange(fractionAt(x, width)))
    .onUpdate(({ x }) => onChange(fractionAt(x, width)));
  // For keys and screen readers. Held to the ends: from 0.97 a step up would give 1.03 and stops
  // at 1.
  const step = (direction: 1 | -1) => onChange(from0To1(fraction + direction * STEP));
  return (
    <GestureDetector gesture={drag} touchAction="none">
      <View
        {...adjustable(step).view}
        accessibilityLabel="Play area"
        aria-valuemin={HC_MIN_RADIUS}
        aria-valuemax={HC_MAX_RADIUS}
        aria-valuenow={Math.round(HC_MIN_RADIUS + fraction * (HC_MAX_RADIUS - HC_MIN_RADIUS))}
        aria-valuetext={label}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.slider}
      >
        <View style={[styles.track, { backgroundColor: w(0.14) }]}>
          <View
            style={[styles.fill, { width: `${(fraction * 100).toFixed(1)}%` as `${number}%`, backgroundColor: acc }]}
          />
        </View>
        <View style={[styles.knob, { left: fraction * width - KNOB / 2, backgroundColor: acc }]} />
      </View>
    </GestureDetector>
  );
}

/**
 * The slider is 48 high to be easy to hit, though the track is 6. The knob ignores touches, so
 * that they land on the slider, whose width x is measured against.
 */
const styles = StyleSheet.create({
  slider: { height: 48, justifyContent: 'center' },
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  fill: { height: '100%' },
  knob: { position: 'absolute', width: KNOB, height: KNOB, borderRadius: KNOB / 2, pointerEvents: 'none' },
});
