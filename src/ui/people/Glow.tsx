import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { alpha } from '@/design/tokens/colourMaths';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type Props = {
  size: number;
  /** At its centre. */
  color: string;
  /** Where it lies in what it lights. */
  style: StyleProp<ViewStyle>;
};

/** A disc of light that fades towards its edge. */
export function Glow({ size, color, style }: Props) {
  const light = backgroundImage(`radial-gradient(circle at 50% 50%, ${color}, ${alpha(color, 0)} 70%)`);
  return <View style={[styles.glow, { width: size, height: size }, light, style]} />;
}

const styles = StyleSheet.create({ glow: { position: 'absolute', pointerEvents: 'none' } });
