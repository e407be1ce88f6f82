/*
 * Draws a small battery whose inner bar grows with the charge.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';

/** How wide the full charge is, between the outline's sides. */
const FULL = 12;

type Props = {
  /** From 0 to 1. */
  level: number;
  /**
   * Decided by the caller. It changes the colour only, not the width.
   */
  low: boolean;
};

export function BatteryGlyph({ level, low }: Props) {
  const { warning, muted } = useDev2();
  const colour = low ? warning : muted;
  // Half a charge gives 6 and a full one 12. Anything above 1 is held at 12, and an empty battery
  // still shows a bar 1 wide.
  const width = Math.max(1, Math.round(FULL * Math.min(1, level)));
  return (
    <View aria-hidden style={[styles.outline, { borderColor: colour }]}>
      <View style={[styles.charge, { width, backgroundColor: colour }]} />
    </View>
  );
}

/**
 * The 4 added to the width are the border and padding of 1 on both sides, which leaves exactly
 * `FULL` for the charge.
 */
const styles = StyleSheet.create({
  outline: { width: FULL + 4, height: 7, padding: 1, borderWidth: 1, borderRadius: 2 },
  charge: { flex: 1, borderRadius: 0.5 },
});
