import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { radius } from '@/design/tokens/dev2Scales';
import { QrCode } from '@/ui/parts/QrCode';

const SIDE = 170;
const MARGIN = 14;

/** A QR code for another phone to scan: dark on light in both themes, which not every scanner can turn round. */
export function QrCard({ value, label }: { value: string; label: string }) {
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={label} style={styles.card}>
      <QrCode value={value} size={SIDE - 2 * MARGIN} color={DEV2_BASE.dark.page} />
    </View>
  );
}

/** Stands in the card's place until its value is known. */
export function QrPlace() {
  return <Shimmer width={SIDE} height={SIDE} radius={radius.lg} />;
}

const styles = StyleSheet.create({
  card: {
    width: SIDE,
    height: SIDE,
    padding: MARGIN,
    borderRadius: radius.lg,
    backgroundColor: DEV2_BASE.dark.text,
  },
});
