import { StyleSheet, View } from 'react-native';
import type { ReachProps } from './reach.types';

/** On a phone, too, screen readers don't come upon what is covered. */
export function Reach({ isInFront, children }: ReachProps) {
  return (
    <View importantForAccessibility={isInFront ? 'auto' : 'no-hide-descendants'} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
