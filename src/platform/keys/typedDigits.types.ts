import type { Ref } from 'react';
import type { View, ViewProps } from 'react-native';

/**
 * For a view around a pad of digits, which then takes those of a keyboard too, wherever the focus is. Enter says that
 * all are typed. Only for those who went to a digit by keys does it press that one.
 */
export type UseTypedDigits = (
  onDigit: (digit: string) => void,
  onDelete: () => void,
  onEnter: () => void,
) => ViewProps & { ref?: Ref<View> };
