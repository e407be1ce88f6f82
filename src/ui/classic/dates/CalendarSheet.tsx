/*
 * Draws a sheet at the foot of the screen with a month of days, and steppers for hour and minute
 * where a time is given. The month on show is the sheet's own state, set once at the start and
 * moved by the bar above the days, while the picked day and the time stay with the owner. A
 * pressed day or the Today chip goes out through `onPick`, a stepped hour or minute through
 * `time.onChange`. Neither closes the sheet: the owner does that by no longer rendering it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { ActionChip } from '../ActionChip';
import { type DayKey, type DayLimits, allowed, clampKey, dayLabelLong, keyOfDate, parseKey } from '@/dayKey';
import { Beside, WayOut } from '../../parts/Beside';
import { OverScreen } from '../../parts/OverScreen';
import { Month, MonthBar } from './Month';
import { Stepper } from './Stepper';

/** A time of day, and who hears of its changes. */
export type DayTime = {
  hour: number;
  minute: number;
  /** Between the minutes on offer. */
  minuteStep?: number;
  /**
   * Gets both numbers at each change, the untouched one as it was passed in.
   */
  onChange: (hour: number, minute: number) => void;
};

type Props = {
  label: string;
  value?: DayKey | null;
  limits: DayLimits;
  /**
   * Its presence also changes the way out: the head gets a Done chip, and the `WayOut` at the end
   * is not rendered.
   */
  time?: DayTime;
  onPick: (day: DayKey) => void;
  onClose: () => void;
};

/** A month to choose a day from, at the bottom of the screen. It is open for as long as it is there. */
export function CalendarSheet({ label, value, limits, time, onPick, onClose }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  // Worked out once per mount, so the marked day and the Today chip still agree if midnight passes
  // while the sheet is open.
  const [today] = useState(() => keyOfDate(new Date()));
  // The first key that parses wins: the value, then today brought within the limits, then today
  // itself. Without a value and with a `min` on the first of next month, the sheet opens on next
  // month. The initialiser runs once, so a later change of `value` leaves the month where it is.
  const [shown, setShown] = useState(() => monthOf(value) ?? monthOf(clampKey(today, limits)) ?? monthOf(today));
  return (
    <OverScreen label={label} onClose={onClose}>
      <View style={[styles.screen, { paddingTop: top }]}>
        <Beside onPress={onClose} style={{ backgroundColor: c.scrim }} />
        <View style={[styles.sheet, { backgroundColor: c['bg.page'], borderColor: c.rule }]}>
          <View aria-hidden style={[styles.handle, { backgroundColor: c.rule }]} />
          <ScrollView
            style={styles.scroll}
            contentContainerStyle={[styles.content, { paddingBottom: bottom + space[9] }]}
          >
            <View style={styles.head}>
              <Text variant="kicker" color={c['text.faint']} style={styles.label}>
                {label}
              </Text>
              {allowed(today, limits) && (
                <ActionChip
                  label="Today"
                  tone="quiet"
                  accessibilityLabel={`Today, ${dayLabelLong(today)}`}
                  onPress={() => onPick(today)}
                />
              )}
              {time && <ActionChip label="Done" accessibilityLabel="Done, close the calendar" onPress={onClose} />}
            </View>
            {time && <TimeRow {...time} />}
            {shown && (
              <>
                <MonthBar {...shown} limits={limits} onShow={setShown} />
                <Month {...shown} value={value} today={today} limits={limits} onPick={onPick} />
              </>
            )}
          </ScrollView>
        </View>
        {!time && <WayOut hint="Closes the calendar" onPress={onClose} />}
      </View>
    </OverScreen>
  );
}

/**
 * A missing or unreadable key passes the empty result of `parseKey` on, which is what lets the
 * `??` chain above go to its next choice.
 */
function monthOf(day: DayKey | null | undefined) {
  const parts = parseKey(day);
  return parts && { y: parts.y, m: parts.m };
}

/**
 * The last minute on offer is 60 less one step, 55 for the default of 5 and 45 for 15, so stepping
 * up never reaches 60. Nothing carries over from minutes to hours or from hours to the day.
 */
function TimeRow({ hour, minute, minuteStep = 5, onChange }: DayTime) {
  const { c } = useTheme();
  return (
    <View style={styles.time}>
      <View style={styles.part}>
        <Text variant="meta" color={c['text.faint']}>
          Hour
        </Text>
        <Stepper label="Hour" value={hour} max={23} onChange={(next) => onChange(next, minute)} />
      </View>
      <View style={styles.part}>
        <Text variant="meta" color={c['text.faint']}>
          Minute
        </Text>
        <Stepper
          label="Minute"
          value={minute}
          max={60 - minuteStep}
          step={minuteStep}
          onChange={(next) => onChange(hour, next)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'flex-end' },
  sheet: {
    flexShrink: 1,
    borderTopWidth: control.hairline,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
  },
  handle: { alignSelf: 'center', width: 36, height: 3, marginVertical: space[5], borderRadius: 1.5 },
  scroll: { flexGrow: 0 },
  content: { paddingHorizontal: space.gutter, gap: space[6] },
  head: { flexDirection: 'row', alignItems: 'center', gap: space[4], minHeight: control.chipMinHeight },
  label: { flex: 1, minWidth: 0 },
  time: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space[6], rowGap: space[4] },
  /** Side by side the two share the width; one below the other their buttons line up. */
  part: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space[4] },
});
