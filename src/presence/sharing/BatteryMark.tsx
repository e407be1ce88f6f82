/*
 * Draws a small battery outline with a bar inside, whose width follows the charge.
 */
import { StyleSheet, View } from 'react-native';

/** How wide the full charge is, between the outline's sides. */
const FULL = 17;

type Props = {
  /** From 0 to 100. */
  pct: number;
  colour: string;
};

export function BatteryMark({ pct, colour }: Props) {
  // At least 2 wide, so that an almost empty battery still shows a bar: 50 gives 9, while 5 gives
  // 1 and is raised to 2.
  const width = Math.max(2, Math.round((FULL * pct) / 100));
  return (
    <View aria-hidden style={[styles.outline, { borderColor: colour }]}>
      <View style={[styles.charge, { width, backgroundColor: colour }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  outline: { width: 22, height: 11, padding: 1, borderWidth: 1.5, borderRadius: 3 },
  charge: { flex: 1, borderRadius: 1 },
});
