import type { Ref } from 'react';
import type { View, ViewProps } from 'react-native';

/** For a view around a pad of digits, which then takes those of a keyboard too, wherever the focus is. */
export type UseTypedDigits = (
  onDigit: (digit: string) => void,
  onDelete: () => void,
) => ViewProps & { ref?: Ref<View> };
