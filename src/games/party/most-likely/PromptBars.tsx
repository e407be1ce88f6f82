/*
 * Draws one thin bar for each prompt, hidden from screen readers on both platforms.
 */
import { StyleSheet, View } from 'react-native';
import { useTrivia } from '@/games/kit/look/gameLook';
import { ML_ROUNDS } from './mlRules';

/** How far the prompts are. The words beside it say the same. */
export function PromptBars({ at }: { at: number }) {
  const { acc, ink, w } = useTrivia();
  // With `at` 3, bars 0 to 2 take the accent, bar 3 the ink, and bars 4 to 9 stay faint.
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.row}>
      {Array.from({ length: ML_ROUNDS }, (_, bar) => (
        <View key={bar} style={[styles.bar, { backgroundColor: bar < at ? acc : bar === at ? ink : w(0.15) }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 5 },
  bar: { flex: 1, height: 3, borderRadius: 2 },
});
