/*
 * Lays out one month as a grid of pressable days under a row of weekday names. `Calendar` works
 * out for each day whether it is today, picked or has plans, and `Day` turns those answers into
 * looks and spoken words. The picked day is held by the caller, who hears of presses through
 * `onPick`.
 */
import { StyleSheet, View } from 'react-native';
import { WEEK_HEAD, monthGrid } from '@/dayKey';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/keys/pickedState';

type Props = {
  year: number;
  /** 0 for January. */
  month: number;
  today?: Date;
  /** Days that have plans. */
  dots?: ReadonlySet<number>;
  /**
   * A day of the month alone, like the numbers in `dots`. Callers must pass those of the month
   * shown, or the same number would be marked in another month.
   */
  picked?: number;
  /**
   * Without it the days are disabled and the calendar is for reading.
   */
  onPick?: (day: number) => void;
};

/** A month, a week a row. */
export function Calendar({ year, month, today, dots, picked, onPick }: Props) {
  const { faint } = useDev2();
  // Without `today` the first comparison is already false, so `getMonth` isn't reached. The month
  // must match as well as the year: 7 March 2025 marks day 7 when `year` is 2025 and `month` is 2.
  const isThisMonth = today?.getFullYear() === year && today.getMonth() === month;
  // `monthGrid` counts months from 1, hence the `+ 1`. Its null days become empty cells of the
  // same width, which keep the other days under their weekday.
  return (
    <View style={styles.month}>
      <View aria-hidden style={styles.week}>
        {WEEK_HEAD.map(({ short, long }) => (
          <DText key={long} s="time" color={faint} style={styles.weekday}>
            {short}
          </DText>
        ))}
      </View>
      {monthGrid(year, month + 1).map((week, i) => (
        <View key={i} style={styles.week}>
          {week.map((day, weekday) =>
            day === null ? (
              <View key={weekday} style={styles.cell} />
            ) : (
              <Day
                key={weekday}
                day={day.d}
                isToday={isThisMonth && today?.getDate() === day.d}
                isPicked={day.d === picked}
                hasPlans={dots?.has(day.d) ?? false}
                onPick={onPick}
              />
            ),
          )}
        </View>
      ))}
    </View>
  );
}

type DayProps = Pick<Props, 'onPick'> & { day: number; isToday: boolean; isPicked: boolean; hasPlans: boolean };

function Day({ day, isToday, isPicked, hasPlans, onPick }: DayProps) {
  const { accent, onAccent, text } = useDev2();
  // The spoken label joins what applies, as in "7, today, has plans". The picked style comes after
  // the ring and sets the border to 0, so a picked today is a plain filled disc.
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={[day, isToday && 'today', hasPlans && 'has plans'].filter(Boolean).join(', ')}
      {...pickedState(isPicked)}
      disabled={!onPick}
      onPress={() => onPick?.(day)}
      popOn={isPicked}
      hitSlop={{ top: 3, bottom: 3 }}
      style={styles.cell}
    >
      <View
        style={[
          styles.disc,
          isToday && [styles.ring, { borderColor: accent.base }],
          isPicked && { borderWidth: 0, backgroundColor: accent.base },
        ]}
      >
        <DText s="body.sm" tabular weight={isPicked || isToday ? '600' : '400'} color={isPicked ? onAccent : text}>
          {day}
        </DText>
      </View>
      {hasPlans && (
        <View style={[styles.dot, (isToday || isPicked) && styles.underDisc, { backgroundColor: accent.base }]} />
      )}
    </Press>
  );
}

/**
 * A disc of 32 centred in a cell of 40 leaves 4 below it. The dot at `bottom: 1` is 4 high and
 * reaches 1 into the disc's box; at -2 it starts 2 below the disc and hangs 2 out of the cell.
 */
const styles = StyleSheet.create({
  month: { gap: space.g6 },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center' },
  cell: { flex: 1, height: 40, alignItems: 'center', justifyContent: 'center' },
  disc: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  ring: { borderWidth: 1.5 },
  dot: { position: 'absolute', bottom: 1, width: 4, height: 4, borderRadius: 2 },
  /** A little lower, or it would hang on the disc like a drop. */
  underDisc: { bottom: -2 },
});
