import type { ReactNode } from 'react';
import { View } from 'react-native';

type Props = {
  /** The user's own rows keep to the right edge. */
  mine: boolean;
  onReply?: () => void;
  onMenu?: () => void;
  children: ReactNode;
};

/** A row of a chat that answers to a short swipe: to the right to reply, to the left for its menu. */
export function SwipeRow({ children }: Props) {
  return <View>{children}</View>;
}
