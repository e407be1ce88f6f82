/*
 * Shows a sheet at the bottom of the screen in which a day, a month and perhaps a year are chosen.
 * Every change goes into the pending value held by useBirthdayPick, and the parent hears nothing
 * of it yet. Done and Delete both go through finish, which hands over the result and closes the
 * sheet. A tap outside the panel closes it without calling onChange.
 */
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { monthName } from '@/dayKey';
import { ActionChip } from '@/ui/classic/ActionChip';
import { Stepper } from '@/ui/classic/dates/Stepper';
import { Said } from '@/ui/classic/Said';
import { Kicker } from '@/ui/classic/titles';
import { Toggle } from '@/ui/classic/Toggle';
import { IconBin } from '@/ui/dev2/settings/icons';
import { OverScreen } from '@/ui/parts/OverScreen';
import { type Birthday, birthdayLabel, maxDay, signOf } from './birthdayRules';
import { useBirthdayPick } from './useBirthdayPick';

/**
 * Months count from 1 to 12 here, as monthName and the pending value expect, and not from 0 as in
 * a JavaScript Date.
 */
const MONTHS = Array.from({ length: 12 }, (_, index) => index + 1);

/**
 * A null value means that no date is set yet, and it hides Delete even where removable is true. In
 * onChange null means that the date was deleted. The future flag goes to useBirthdayPick and also
 * leaves out the sign.
 */
type Props = {
  value: Birthday | null;
  onChange: (value: Birthday | null) => void;
  onClose: () => void;
  label: string;
  yearNote: string;
  future: boolean;
  removable: boolean;
};

/** Chooses a day and a month, and a year where the user wants one. */
export function BirthdayPicker({ value, onChange, onClose, label, yearNote, future, removable }: Props) {
  const { c } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const pick = useBirthdayPick(value, future);
  // As long as there is a problem, Done is disabled and the text stands at the foot of the panel,
  // so finish is not reached with a pending value that has one.
  const { pending, problem } = pick;
  // The same words stand large in the panel and are read out with Done, so a screen reader user
  // hears what is about to be saved.
  const shown = birthdayLabel(pending, true);
  const sign = future ? null : signOf(pending.month, pending.day);
  // The value is handed over before the sheet closes. Delete passes null, and Done passes the
  // pending date.
  function finish(chosen: Birthday | null) {
    onChange(chosen);
    onClose();
  }
  // The scrim comes first in the tree, so the panel lies over it and keeps its own taps. The day's
  // upper limit follows from the month alone, and the year row is there only while the toggle is
  // on.
  return (
    <OverScreen label={label} onClose={onClose}>
      <Pressable
        role="button"
        accessibilityLabel="Close"
        accessibilityHint="Closes the picker without changing your birthday"
        onPress={onClose}
        style={[StyleSheet.absoluteFill, { backgroundColor: c.scrim }]}
      />
      <View style={[styles.room, { paddingTop: top + space[8] }]}>
        <ScrollView
          style={[styles.panel, { backgroundColor: c['bg.page'] }]}
          contentContainerStyle={[styles.content, { paddingBottom: bottom + space[9] }]}
        >
          <View style={styles.row}>
            <View style={styles.words}>
              <Kicker>{label}</Kicker>
            </View>
            {value && removable && (
              <ActionChip
                label="Delete"
                tone="danger"
                icon={IconBin}
                accessibilityLabel={`Delete the ${label.toLowerCase()}`}
                onPress={() => finish(null)}
              />
            )}
            <ActionChip
              label="Done"
              accessibilityLabel={`Done, ${shown}`}
              disabled={problem !== null}
              onPress={() => finish(pending)}
            />
          </View>
          <View>
            <Text variant="display.2" aria-live="polite">
              {shown}
            </Text>
            {sign && (
              <Text variant="body.sm" color={c['text.muted']}>
                {sign}
              </Text>
            )}
          </View>
          <View style={styles.months}>
            {MONTHS.map((month) => (
              <View key={month} style={styles.month}>
                <ActionChip
                  label={monthName(month).slice(0, 3)}
                  accessibilityLabel={monthName(month)}
                  selected={month === pending.month}
                  onPress={() => pick.setMonth(month)}
                />
              </View>
            ))}
          </View>
          <View style={styles.row}>
            <Text style={styles.words}>Day</Text>
            <Stepper label="Day" value={pending.day} min={1} max={maxDay(pending.month)} onChange={pick.setDay} />
          </View>
          <View style={styles.row}>
            <View style={styles.words}>
              <Text>Add the year</Text>
              <Text variant="micro" color={c['text.muted']}>
                {yearNote}
              </Text>
            </View>
            <Toggle label="Add the year" value={pick.hasYear} onChange={pick.setHasYear} />
          </View>
          {pick.hasYear && (
            <View style={styles.row}>
              <Text style={styles.words}>Year</Text>
              <Stepper label="Year" value={pick.year} min={1900} max={pick.lastYear} onChange={pick.setYear} />
            </View>
          )}
          <Said error>{problem}</Said>
        </ScrollView>
      </View>
    </OverScreen>
  );
}

/**
 * The room fills the screen above the scrim, so box-none must let touches through, or a tap
 * outside the panel would not close it. With flexGrow 0 the panel is only as tall as its content
 * and scrolls when that doesn't fit. Months are 25% wide, which puts twelve in three rows of four,
 * and the negative margin cancels the cells' padding so the outer chips line up with the other
 * rows.
 */
const styles = StyleSheet.create({
  room: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  panel: { flexGrow: 0, borderTopLeftRadius: radius.sheet, borderTopRightRadius: radius.sheet },
  content: { gap: space[9], padding: space.gutter },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[6], minHeight: control.touchMin },
  words: { flex: 1, minWidth: 0 },
  months: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space[4], marginHorizontal: -space[2] },
  month: { width: '25%', paddingHorizontal: space[2] },
});
