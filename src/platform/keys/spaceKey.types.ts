import type { PressableProps } from 'react-native';

/** What lets the space bar press whatever has the focus. */
export type SpaceKey = PressableProps;
