/*
 * Lays out one month as a wrapping row of cells, seven to a line: first the weekday heads, then
 * what `monthCells` returns. Heads and days share the one cell style, which is what keeps a day
 * under its weekday. A null from `monthCells` still takes a cell, though an empty one, so the days
 * after it keep their column.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { type DayKey, WEEK_HEAD } from '@/dayKey';
import { type CalendarMonth, monthCells } from '../data/days';

type Props = { month: CalendarMonth; marked: ReadonlySet<DayKey> };

/** A month at a glance, with a ring around the days that hold a date. */
export function MonthGrid({ month, marked }: Props) {
  const { c } = useTheme();
  return (
    <View style={styles.grid}>
      {WEEK_HEAD.map(({ short, long }) => (
        <View key={long} aria-hidden style={styles.cell}>
          <Text variant="kicker" color={c['text.faint']}>
            {short}
          </Text>
        </View>
      ))}
      {monthCells(month).map((day, index) => {
        // Keys are compared as text, so `marked` must hold the same day format that `monthCells`
        // gives.
        const isMarked = day !== null && marked.has(day);
        // The day of the month is what follows the tenth-place dash: '2026-06-05' leaves '05',
        // which `Number` turns into 5. For a null day this is NaN, but nothing is drawn then.
        const number = Number(day?.slice(8));
        return (
          <View key={day ?? index} style={styles.cell}>
            {day && (
              <View style={[styles.day, isMarked && [styles.ring, { borderColor: c.gold }]]}>
                <Text
                  variant="body.sm"
                  tabular
                  maxFontSizeMultiplier={1.3}
                  color={c[isMarked ? 'gold.text' : 'text.muted']}
                  role={isMarked ? 'group' : undefined}
                  accessibilityLabel={isMarked ? `${number}, has a date` : undefined}
                >
                  {number}
                </Text>
              </View>
            )}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space[2] },
  cell: { width: `${100 / 7}%`, alignItems: 'center' },
  day: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
  },
  ring: { borderWidth: control.hairline },
});
