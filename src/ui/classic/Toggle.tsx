/*
 * Draws a switch that is controlled from outside: a press only reports the opposite value, and the
 * knob moves once the parent passes that value back. One shared value, the knob's place in points,
 * drives the shift and both colours, so they can't drift apart during the spring.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { interpolateColor, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { PressScale } from '@/design/motion/classic/PressScale';
import { springTo } from '@/design/motion/classic/springs';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';

/**
 * How far the knob travels: the track less the knob and the inset at both ends. A track of 50 with
 * a knob of 20 and insets of 3 would leave 24.
 */
const WAY = control.toggleWidth - control.toggleKnob - 2 * control.toggleInset;

type Props = { value: boolean; onChange?: (value: boolean) => void; label: string };

/** A switch. It moves when the value does. All its colours follow the knob, which those of the shared one don't. */
export function Toggle({ value, onChange, label }: Props) {
  const { c } = useTheme();
  const place = usePlace(value ? WAY : 0);
  // Each pair runs from off to on, matching the range from 0 to WAY below.
  const colours = { track: [c['track.off'], c.gold], knob: [c['bg.raised'], c['ink.on']] };
  const track = useAnimatedStyle(() => ({ backgroundColor: interpolateColor(place.get(), [0, WAY], colours.track) }));
  const knob = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(place.get(), [0, WAY], colours.knob),
    transform: [{ translateX: place.get() }],
  }));
  return (
    <PressScale
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={value}
      onPress={() => onChange?.(!value)}
      hitSlop={control.hitSlop + 4}
      style={styles.toggle}
    >
      <Animated.View style={[styles.track, track]}>
        <Animated.View style={[styles.knob, knob]} />
      </Animated.View>
    </PressScale>
  );
}

/** Springs to wherever it is sent. */
function usePlace(target: number) {
  // Starts at its target, so a switch that is on when it first appears stands there without
  // moving.
  const place = useSharedValue(target);
  const last = useRef(target);
  useEffect(() => {
    // The effect also runs after the first render, when there is nothing to move. Comparing with
    // the last target starts a spring only on a real change.
    if (target === last.current) return;
    last.current = target;
    place.set(springTo(target, 'release'));
  }, [target]);
  return place;
}

const styles = StyleSheet.create({
  toggle: { width: control.toggleWidth },
  track: {
    width: control.toggleWidth,
    height: control.toggleHeight,
    justifyContent: 'center',
    paddingLeft: control.toggleInset,
    borderRadius: control.toggleHeight / 2,
  },
  knob: { width: control.toggleKnob, height: control.toggleKnob, borderRadius: control.toggleKnob / 2 },
});
