import { StyleSheet, View } from 'react-native';
import { useSettled } from '../useSettled';

/**
 * Lies over something new at first, or over what has just come back to the front: the second of two quick presses would
 * answer it unread.
 */
export function Shield({ isInFront }: { isInFront?: boolean }) {
  return useSettled(isInFront) ? null : <View collapsable={false} style={styles.shield} />;
}

const styles = StyleSheet.create({ shield: { ...StyleSheet.absoluteFill, zIndex: 100 } });
