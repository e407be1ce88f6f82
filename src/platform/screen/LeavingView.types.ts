import type { ViewProps } from 'react-native';
import type { AnimatedProps } from 'react-native-reanimated';

/** Times are in ms. Whoever gives one has asked whether things may move. */
export type LeavingViewProps = AnimatedProps<ViewProps> & {
  /** How long it fades when it has been removed. Without one it is gone at once. */
  fadeMs?: number;
  /** How long it moves when its neighbours come or go. Without one it jumps. */
  moveMs?: number;
};
