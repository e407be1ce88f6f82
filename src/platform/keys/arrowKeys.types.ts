import type { Ref } from 'react';
import type { View, ViewProps } from 'react-native';

/**
 * For a view around a long list or a board. The Tab key stops in it once, and the arrow keys lead on from there. Screen
 * readers still find everything.
 */
export type UseArrowKeys = (way?: {
  /** For a board or a month: all four arrows lead to what lies there. */
  grid?: boolean;
}) => ViewProps & { ref?: Ref<View> };
