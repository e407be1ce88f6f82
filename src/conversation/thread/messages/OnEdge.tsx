import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';

type Props = {
  mine: boolean;
  /** The reactions, if there are any. */
  children?: ReactNode;
};

/** Hangs the reactions to a line over the lower edge of its bubble. */
export function OnEdge({ mine, children }: Props) {
  if (!children) return null;
  return <View style={[styles.edge, mine && styles.right]}>{children}</View>;
}

const styles = StyleSheet.create({
  edge: { alignSelf: 'flex-start', marginTop: -space.g10, zIndex: 1 },
  right: { alignSelf: 'flex-end' },
});
