import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press } from '@/design/motion/Press';
import { useToggleThumb } from '@/design/motion/toggles';

/** Between the track's edge and the knob. */
const INSET = 3;

type TrackProps = {
  value: boolean;
  width?: number;
  height?: number;
  /** Of the knob. */
  diameter?: number;
  corner?: number;
  /** As they are for the value. */
  colours: { track: string; knob: string };
};

/** Shows whether something is on, by the side where its knob is. */
export function SwitchTrack({
  value,
  width = 44,
  height = 26,
  diameter = 20,
  corner = height / 2,
  colours,
}: TrackProps) {
  const sliding = useToggleThumb(value, width - diameter - 2 * INSET);
  const knob = { width: diameter, height: diameter, borderRadius: diameter / 2, backgroundColor: colours.knob };
  return (
    <View aria-hidden style={[styles.track, { width, height, borderRadius: corner, backgroundColor: colours.track }]}>
      <Animated.View style={[knob, sliding]} />
    </View>
  );
}

type Props = TrackProps & { onChange: (value: boolean) => void; label: string };

/** It only tells what is wished, and moves when the value does. */
export function Switch({ onChange, label, ...track }: Props) {
  return (
    <Press
      onPress={() => onChange(!track.value)}
      hitSlop={10}
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={track.value}
    >
      <SwitchTrack {...track} />
    </Press>
  );
}

const styles = StyleSheet.create({ track: { justifyContent: 'center', padding: INSET } });
