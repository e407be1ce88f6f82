import type { Ref } from 'react';
import type { View, ViewProps } from 'react-native';

/**
 * For a view around a pad of digits, which then takes those of a keyboard too, wherever the focus is. Enter is for when all
 * are typed. It presses a digit only for whoever has gone there by keys.
 */
export type UseTypedDigits = (
  onDigit: (digit: string) => void,
  onDelete: () => void,
  onEnter: () => void,
) => ViewProps & { ref?: Ref<View> };
