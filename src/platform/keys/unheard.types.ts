import type { PressableProps } from 'react-native';

/** Hides a pressable from keys and screen readers, whose users have another way to do the same. */
export type Unheard = PressableProps;
