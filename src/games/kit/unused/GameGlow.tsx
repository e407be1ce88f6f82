/*
 * Lays two soft gold gradients over the whole area of its parent, one from the bottom right corner
 * and one from near the top left. It is decoration only: hidden from screen readers and open to
 * touches.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

/** Light in two corners of the page. */
export function GameGlow() {
  const { gold } = useTheme().c;
  // Each wash ends in the same gold at zero alpha, so only its strength fades and not its hue.
  const wash = (radius: string, centre: string, a: number) =>
    `radial-gradient(${radius} ${radius} at ${centre}, ${alpha(gold, a)}, ${alpha(gold, 0)})`;
  const washes = [wash('60%', '100% 100%', 0.12), wash('70%', '10% 0%', 0.26)]; // the first lies on top
  return <View aria-hidden style={[styles.glow, backgroundImage(washes.join(', '))]} />;
}

const styles = StyleSheet.create({ glow: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
