import type { ViewStyle } from 'react-native';
import { radius } from '@/design/tokens/dev2Scales';

const POINTED = 6;

/** The corners of a bubble. The small one points at its sender. */
export const bubbleCorners = (mine: boolean): ViewStyle => ({
  borderTopLeftRadius: radius.md,
  borderTopRightRadius: radius.bubble,
  borderBottomLeftRadius: mine ? radius.bubble : POINTED,
  borderBottomRightRadius: mine ? POINTED : radius.bubble,
});
