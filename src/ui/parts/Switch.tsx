import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press } from '@/design/motion/Press';
import { useToggleThumb } from '@/design/motion/toggles';
import { ForcedEdge } from './ForcedEdge';

/** Between the track's edge and the knob. */
const INSET = 3;

type Look = {
  value: boolean;
  size?: { width: number; height: number; knob: number; corner: number };
  /** As they are for the value. The edge shows a track on a ground that is about as light. */
  colours: { track: string; knob: string; edge?: string };
  /** The knob is at once where it belongs. */
  jumps?: boolean;
};

const usual = { width: 44, height: 26, knob: 20, corner: 13 };

const trackOf = ({ size: { width, height, corner } = usual, colours }: Look) => [
  styles.track,
  { width, height, borderRadius: corner, backgroundColor: colours.track },
  colours.edge !== undefined && { boxShadow: `inset 0 0 0 1px ${colours.edge}` },
];

function Knob({ value, size: { width, knob } = usual, colours, jumps }: Look) {
  const distance = width - knob - 2 * INSET;
  const sliding = useToggleThumb(value, distance);
  const look = { width: knob, height: knob, borderRadius: knob / 2, backgroundColor: colours.knob };
  const edge = <ForcedEdge corner={knob / 2} width={value ? knob / 2 : 2} />; // full when it is on
  if (jumps) return <View style={[look, { marginLeft: value ? distance : 0 }]}>{edge}</View>;
  return <Animated.View style={[look, sliding]}>{edge}</Animated.View>;
}

type Props = Look & { onChange: (value: boolean) => void; label: string; disabled?: boolean };

/** It only tells what is wished, and moves when the value does. */
export function Switch({ onChange, label, disabled = false, ...look }: Props) {
  return (
    <Press
      onPress={() => onChange(!look.value)}
      disabled={disabled}
      hitSlop={10}
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={look.value}
      style={[trackOf(look), disabled && styles.disabled]}
    >
      <ForcedEdge corner={(look.size ?? usual).corner} />
      <Knob {...look} />
    </Press>
  );
}

/** Looks like a switch, for a row that takes the press. */
export function SwitchShown(look: Look) {
  return (
    <View aria-hidden style={trackOf(look)}>
      <ForcedEdge corner={(look.size ?? usual).corner} />
      <Knob {...look} />
    </View>
  );
}

const styles = StyleSheet.create({ track: { justifyContent: 'center', padding: INSET }, disabled: { opacity: 0.5 } });
