import { StyleSheet, useWindowDimensions } from 'react-native';

/** How much the labels of cells that share a row grow with the phone's font size; more would not fit. */
export const MAX_GROWTH = 1.4;

/**
 * Cells share a row in equal parts. With larger text, on a small phone, or where their labels differ much in length, each
 * gets what its own needs, and then its part of the rest.
 */
export function useShare(isUneven = false) {
  const { fontScale, width } = useWindowDimensions();
  return isUneven || fontScale > 1 || width < 340 ? styles.fitting : styles.equal;
}

const styles = StyleSheet.create({
  equal: { flex: 1 },
  fitting: { flexGrow: 1, flexShrink: 1 },
});
