import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useToggleThumb } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size } from '@/design/tokens/dev2Scales';

type Props = { value: boolean; onChange: (value: boolean) => void; label: string; small?: boolean };

/** Between the track's edge and the knob. */
const INSET = 3;

/** A switch. It only tells what is wished, and moves when the value does. */
export function Toggle({ value, onChange, label, small = false }: Props) {
  const p = useDev2();
  const track = small ? { width: 44, height: 26 } : { width: size.toggleW, height: size.toggleH };
  const knob = small ? 20 : size.toggleKnob;
  const slide = useToggleThumb(value, track.width - knob - 2 * INSET);
  return (
    <Press
      onPress={() => onChange(!value)}
      hitSlop={10}
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={value}
      style={[styles.track, track, { backgroundColor: value ? p.accent.base : p.tile2 }]}
    >
      <Animated.View
        style={[
          { width: knob, height: knob, borderRadius: knob / 2, backgroundColor: value ? p.onAccent : p.muted },
          slide,
        ]}
      />
    </Press>
  );
}

const styles = StyleSheet.create({
  track: { padding: INSET, borderRadius: radius.pill },
});
