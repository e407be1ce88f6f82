/*
 * Draws one month as rows of pressable days, and the bar that names it and leads to the months
 * beside it. Neither part holds state: the parent passes year and month in, an arrow hands the
 * neighbouring month to `onShow`, and a day hands its key to `onPick`. The same limits switch off
 * arrows and days, so one can neither browse to a month that is ruled out nor pick a day that is.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import { pickedState } from '@/platform/keys/pickedState';
import { RoundButton } from '../../parts/RoundButton';
import { ChevronLeft, ChevronRight } from '../signs';
import {
  type DayKey,
  type DayLimits,
  type DayParts,
  WEEK_HEAD,
  addMonths,
  allowed,
  dayLabelLong,
  keyOf,
  monthAllowed,
  monthGrid,
  monthName,
} from '@/dayKey';

type YearMonth = { y: number; m: number };

type BarProps = YearMonth & { limits: DayLimits; onShow: (month: YearMonth) => void };

/** Names the month, between the ways to those beside it. */
export function MonthBar({ y, m, limits, onShow }: BarProps) {
  return (
    <View style={styles.bar}>
      <Arrow month={addMonths(y, m, -1)} limits={limits} onShow={onShow} isBack />
      <Text variant="display.2" tabular accessibilityRole="header" style={styles.name}>
        {`${monthName(m)} ${y}`}
      </Text>
      <Arrow month={addMonths(y, m, 1)} limits={limits} onShow={onShow} />
    </View>
  );
}

type ArrowProps = Pick<BarProps, 'limits' | 'onShow'> & { month: YearMonth; isBack?: boolean };

/**
 * Takes the month it leads to, not the one on show, so its label, its limit check and what it
 * reports all speak of the same target.
 */
function Arrow({ month, limits, onShow, isBack = false }: ArrowProps) {
  const { c } = useTheme();
  const { y, m } = month;
  // A month stays open if part of it is within the limits. With a `min` of 2024-02-10 the way back
  // to February works, though the 9th is disabled there, and the way to January does not.
  const isAllowed = monthAllowed(y, m, limits);
  const Chevron = isBack ? ChevronLeft : ChevronRight;
  return (
    <RoundButton
      look={{ ...arrow, box: { backgroundColor: c['bg.sunken'] }, ink: c['text.primary'] }}
      label={`${isBack ? 'Previous' : 'Next'} month, ${monthName(m)} ${y}`}
      onPress={() => onShow(month)}
      disabled={!isAllowed}
    >
      <Chevron size={18} color={c['text.primary']} />
    </RoundButton>
  );
}

/**
 * `reach` is the size with the hit slop added on both sides.
 */
const arrow = { size: control.touchMin, dim: 0.4, reach: control.touchMin + 2 * control.hitSlop, press: PressScale };

type MonthProps = YearMonth & Pick<DayProps, 'value' | 'today' | 'limits' | 'onPick'>;

/**
 * Places in the grid without a day still get an empty cell. Each cell takes an equal share of the
 * row, so without them the first and last weeks would stretch and slip out from under their
 * weekday names. Picked day, today, limits and `onPick` pass through to the days untouched.
 */
export function Month({ y, m, ...rest }: MonthProps) {
  const { c } = useTheme();
  return (
    <View {...useArrowKeys({ grid: true })} role="group" accessibilityLabel={`${monthName(m)} ${y}`}>
      <View aria-hidden style={styles.week}>
        {WEEK_HEAD.map(({ short, long }) => (
          <Text key={long} variant="micro" color={c['text.faint']} style={styles.weekday}>
            {short}
          </Text>
        ))}
      </View>
      {monthGrid(y, m).map((week, i) => (
        <View key={i} style={styles.week}>
          {week.map((day, weekday) =>
            day ? <Day key={weekday} day={day} {...rest} /> : <View key={weekday} style={styles.cell} />,
          )}
        </View>
      ))}
    </View>
  );
}

type DayProps = {
  day: DayParts;
  value?: DayKey | null;
  today: DayKey;
  limits: DayLimits;
  onPick: (day: DayKey) => void;
};

function Day({ day, value, today, limits, onPick }: DayProps) {
  const { c } = useTheme();
  const key = keyOf(day);
  // Keys are compared as strings, so `value` has to be written just as `keyOf` writes it. A null
  // or missing value matches no day.
  const isPicked = key === value;
  const isToday = key === today;
  const isAllowed = allowed(key, limits);
  // Counts only for a day that is allowed and not picked. On the gold disc of a picked day the
  // number takes the page colour, and a day outside the limits is fainter even if it is today,
  // which then keeps its ring.
  const ink = isToday ? c['gold.text'] : c['text.primary'];
  return (
    <Pressable
      onPress={() => onPick(key)}
      disabled={!isAllowed}
      accessibilityRole="button"
      accessibilityLabel={dayLabelLong(key) + (isToday ? ', today' : '')}
      {...pickedState(isPicked)}
      style={styles.cell}
    >
      <View
        style={[
          styles.disc,
          isToday && { borderWidth: control.hairline, borderColor: c.gold },
          isPicked && { backgroundColor: c.gold },
        ]}
      >
        <Text variant="body.sm" tabular color={isPicked ? c['bg.page'] : isAllowed ? ink : c['text.fainter']}>
          {day.d}
        </Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  name: { flex: 1, minWidth: 0, textAlign: 'center' },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center' },
  cell: { flex: 1, height: 44, alignItems: 'center', justifyContent: 'center' },
  disc: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});
