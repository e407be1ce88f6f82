import { StyleSheet, View } from 'react-native';
import { useSettled } from '../useSettled';

/** Lies over something new at first: the second of two quick presses would answer it unread. */
export function Shield() {
  return useSettled() ? null : <View collapsable={false} style={styles.shield} />;
}

const styles = StyleSheet.create({ shield: { ...StyleSheet.absoluteFill, zIndex: 100 } });
