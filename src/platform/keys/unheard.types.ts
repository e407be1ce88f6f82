import type { PressableProps } from 'react-native';

/** What keeps a pressable from keys and from those who listen, who have another way to do the same. */
export type Unheard = PressableProps;
