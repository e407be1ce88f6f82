/*
 * Draws one figure from a list of days as a row of bars with a caption below. `summarise` gives
 * the sum and the highest day, and that day sets the scale: its bar fills the height and the
 * others stand in proportion to it. The same results make up the spoken label.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import type { DayRow } from './ownerStats';
import { summarise } from './summarise';

const HEIGHT = 52;
const LEAST = 2;
/** With more days than this the bars stand closer. */
const WIDE_DAYS = 31;

type Props = { label: string; rows: readonly DayRow[]; figure: 'new_accounts' | 'active' | 'messages' };

/** One figure by day. A screen reader hears it as one sentence. */
export function Bars({ label, rows, figure }: Props) {
  const { c } = useTheme();
  const { total, peak } = summarise(rows, figure);
  // With no peak, no row is above 0, and the 1 merely stands in as a divisor.
  const top = peak?.[figure] ?? 1;
  const most = peak && `, most on ${peak.day} with ${peak[figure]}`;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${label}: ${total} over ${rows.length} days${most ?? ''}.`}
      style={styles.chart}
    >
      <View style={[styles.bars, { gap: rows.length > WIDE_DAYS ? 1 : 2, borderColor: c['rule.strong'] }]}>
        {rows.map((row) => {
          // A day with 3 beside a top of 900 would come to 0.17, so it is raised to 2 and can be
          // told from a day with 0, which has no height.
          const height = row[figure] === 0 ? 0 : Math.max(LEAST, (row[figure] / top) * HEIGHT);
          return <View key={row.day} style={[styles.bar, { height, backgroundColor: c.gold }]} />;
        })}
      </View>
      <View aria-hidden style={styles.caption}>
        {[rows[0]?.day, `${total} in all`, rows.at(-1)?.day].map((text, at) => (
          <Text key={at} variant="micro" tabular color={c['text.muted']}>
            {text}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { gap: space[3] },
  bars: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    height: HEIGHT + control.hairline,
    borderBottomWidth: control.hairline,
  },
  bar: { flex: 1 },
  caption: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space[4] },
});
