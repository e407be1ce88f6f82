/*
 * Shows a day, with its time if there is one, as a button that opens the calendar sheet. The field
 * keeps nothing but whether the sheet is open; day and time come in as props and changes go
 * straight back to the owner. Picking a day reports it and closes the sheet, whereas a change of
 * time goes to `time.onChange` and leaves it open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { IconCalendar } from '../icons';
import { CalendarSheet, type DayTime } from './CalendarSheet';
import { type DayKey, dayLabel, dayLabelLong, parseKey, timeLabel } from '@/dayKey';

type Props = {
  value?: DayKey | null;
  onChange: (day: DayKey) => void;
  /** Names the field for those who listen, and in its sheet. */
  label: string;
  min?: DayKey;
  max?: DayKey;
  placeholder?: string;
  /** Lets a time be set along with the day. */
  time?: DayTime;
};

/** A day, and the way to choose another. */
export function DateField({ value, onChange, label, min, max, placeholder = 'Choose a date', time }: Props) {
  const { c } = useTheme();
  const [isOpen, setOpen] = useState(false);
  // A key that does not parse, such as 2024-02-30, counts as no day: the placeholder shows, and
  // the sheet is given null rather than the bad key.
  const day = value && parseKey(value) ? value : null;
  // Shown and read out only beside a day. Without a `time` it is undefined, and `filter(Boolean)`
  // drops it so that no separator is left hanging.
  const at = time && timeLabel(time.hour, time.minute);
  const close = () => setOpen(false);
  return (
    <View>
      <PressScale
        onPress={() => setOpen(true)}
        accessibilityRole="button"
        accessibilityLabel={`${label}: ${day ? [dayLabelLong(day), at].filter(Boolean).join(', ') : placeholder}`}
        accessibilityHint="Opens a calendar"
        style={[styles.field, { backgroundColor: c['bg.raised'], borderColor: c['rule.strong'] }]}
      >
        <Text tabular color={day ? undefined : c['text.faint']} style={styles.text}>
          {day ? [dayLabel(day), at].filter(Boolean).join(' · ') : placeholder}
        </Text>
        <IconCalendar size={18} color={c['gold.text']} />
      </PressScale>
      {isOpen && (
        <CalendarSheet
          label={label}
          value={day}
          limits={{ min, max }}
          time={time}
          onPick={(picked) => {
            // The owner hears of the day first; its new `value` then comes back as a prop, as the
            // field holds no copy.
            onChange(picked);
            close();
          }}
          onClose={close}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    minHeight: control.touchMin + 4,
    paddingVertical: space[4],
    paddingHorizontal: space[8],
    borderWidth: control.hairline,
    borderRadius: radius.md,
  },
  text: { flex: 1, minWidth: 0 },
});
