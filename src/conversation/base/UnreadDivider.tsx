/*
 * Draws a pill with the unread count between two hairlines that share the remaining width equally,
 * and nothing when there is no count to tell.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { unreadLabel } from '@/ui/unreadLabels';

/** Stands above the first message that is unread, and says how many are. */
export function UnreadDivider({ count }: { count: number }) {
  const { c } = useTheme();
  // Written as a negation so that NaN is turned away along with zero and negative counts; `count
  // <= 0` would let NaN through. The theme hook has to stay above this return.
  if (!(count > 0)) return null;
  const rule = <View style={[styles.rule, { backgroundColor: c['gold.wash.rule'] }]} />;
  return (
    <View accessible accessibilityRole="text" style={styles.row}>
      {rule}
      <View style={[styles.pill, { backgroundColor: c['gold.wash'] }]}>
        <Text variant="micro" tabular color={c['gold.text']}>
          {unreadLabel(count)}
        </Text>
      </View>
      {rule}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  rule: { flex: 1, height: control.hairline },
  pill: { paddingVertical: space[1], paddingHorizontal: space[5], borderRadius: radius.full },
});
