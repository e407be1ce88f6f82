import { StyleSheet, View } from 'react-native';
import type { ReachProps } from './reach.types';

/** Who listens to a phone doesn't come upon what is covered either. */
export function Reach({ isInFront, children }: ReachProps) {
  return (
    <View importantForAccessibility={isInFront ? 'auto' : 'no-hide-descendants'} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
