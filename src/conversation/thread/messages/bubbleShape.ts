import type { ViewStyle } from 'react-native';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';

const POINTED = 6;

/** The corners of a bubble. The small one points at its sender. */
export const bubbleCorners = (mine: boolean): ViewStyle => ({
  borderTopLeftRadius: radius.md,
  borderTopRightRadius: radius.bubble,
  borderBottomLeftRadius: mine ? radius.bubble : POINTED,
  borderBottomRightRadius: mine ? POINTED : radius.bubble,
});

/** Tells white bubbles from the white page. */
export const bubbleEdge = ({ theme, room, hair }: Dev2Palette): ViewStyle | null =>
  theme === 'light' && !room ? { borderWidth: 1, borderColor: hair.base } : null;
