/*
 * Draws a label centred in its parent, with colours read from `useDev2` at render and fixed
 * measures from the style sheet.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

/** Stands between the messages of two days. */
export function DayPill({ label }: { label: string }) {
  const p = useDev2();
  return (
    <View style={[styles.pill, { backgroundColor: p.dayPill }]}>
      <DText s="time" upper color={p.faint} style={styles.label}>
        {label}
      </DText>
    </View>
  );
}

/**
 * `alignSelf` keeps the pill as wide as its label; a column would otherwise stretch it.
 */
const styles = StyleSheet.create({
  pill: { alignSelf: 'center', paddingVertical: 4, paddingHorizontal: 10, borderRadius: radius.pill },
  label: { letterSpacing: 1.2 },
});
