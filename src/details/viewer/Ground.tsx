/*
 * Draws the backdrop behind a viewer page, with an opacity that follows the shared drag distance
 * without rendering again.
 */
import { StyleSheet } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/design/theme/ThemeContext';
import { CLOSE_DRAG } from './pageGestures';

/** Gets thinner while a page is dragged away, but never disappears. */
export function Ground({ drop }: { drop: SharedValue<number> }) {
  const { c } = useTheme();
  // The direction of the drag doesn't matter. At CLOSE_DRAG the opacity is 0.75, and from 2.6
  // times that distance it stays at 0.35.
  const thinned = useAnimatedStyle(() => ({ opacity: Math.max(0.35, 1 - Math.abs(drop.get()) / (CLOSE_DRAG * 4)) }));
  return <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: c['bg.page'] }, thinned]} />;
}
