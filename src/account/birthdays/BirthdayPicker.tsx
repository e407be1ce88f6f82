/*
 * Lets the user put together a day, a month and perhaps a year in a panel at the bottom of the
 * screen. The choice lives in `useBirthdayPick`: the month pills, steppers and toggle write to it,
 * and its `pending` date comes back for the title, the sign and the highlighted month. The caller
 * hears of a date only through Done or Delete, which both go through `finish`; a press beside the
 * panel just closes it.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { monthName } from '@/dayKey';
import { Stepper } from '@/ui/classic/dates/Stepper';
import { IconBin } from '@/ui/dev2/settings/icons';
import { Pill } from '@/ui/dev2/settings/Pill';
import { Kicker, Said } from '@/ui/dev2/settings/texts';
import { Toggle } from '@/ui/dev2/settings/toggles';
import { Beside, WayOut } from '@/ui/parts/Beside';
import { OverScreen } from '@/ui/parts/OverScreen';
import { type Birthday, birthdayLabel, maxDay, signOf } from './birthdayRules';
import { useBirthdayPick } from './useBirthdayPick';

/**
 * Counted from 1 as in `Birthday`, not from 0 as in a `Date`.
 */
const MONTHS = Array.from({ length: 12 }, (_, index) => index + 1);

type Props = {
  value: Birthday | null;
  /**
   * Gets the whole date on Done and null on Delete, once per press and not at each step.
   */
  onChange: (value: Birthday | null) => void;
  onClose: () => void;
  label: string;
  yearNote: string;
  future: boolean;
  removable: boolean;
};

/** Chooses a day and a month, and a year where the user wants one. */
export function BirthdayPicker({ value, onChange, onClose, label, yearNote, future, removable }: Props) {
  const { theme, page, raised, scrim, muted } = useDev2();
  // The top inset limits how high the panel can grow. The bottom one is padding inside the
  // scrolling content, so the panel's colour still reaches the edge of the screen.
  const { top, bottom } = useSafeAreaInsets();
  // `value` only seeds the pick, so a new one doesn't alter a picker that is already open. From
  // null it starts at 1 January without a year, and the year stepper waits at 25 years before the
  // current year.
  const pick = useBirthdayPick(value, future);
  // `pending` is already fitted to its month: with the 31st chosen in January, a press on April
  // gives 30 April. The year can still cause a problem, as 1993 does with 29 February, and then
  // Done is disabled until the date passes.
  const { pending, problem } = pick;
  const shown = birthdayLabel(pending, true);
  // Worked out from the pending month and day alone, so it changes with each step: 18 February is
  // Aquarius and the 19th is Pisces. A date that may lie ahead is no birth and gets no sign.
  const sign = future ? null : signOf(pending.month, pending.day);
  // Hands the choice over before closing. `onChange` isn't awaited, so the picker doesn't stay
  // open for a save, and a failure of that save has to be shown by the caller.
  function finish(chosen: Birthday | null) {
    onChange(chosen);
    onClose();
  }
  return (
    <OverScreen label={label} onClose={onClose}>
      <Beside onPress={onClose} style={{ backgroundColor: scrim }} />
      <View style={[styles.room, { paddingTop: top + space.g14 }]}>
        <ScrollView
          style={[styles.panel, { backgroundColor: theme === 'dark' ? page : DEV2_BASE.light.sheet }]}
          contentContainerStyle={[styles.content, { paddingBottom: bottom + space.g16 }]}
        >
          <View style={styles.row}>
            <View style={styles.words}>
              <Kicker>{label}</Kicker>
            </View>
            {value && removable && (
              <Pill
                label="Delete"
                kind="destroy"
                icon={IconBin}
                accessibilityLabel={`Delete the ${label.toLowerCase()}`}
                onPress={() => finish(null)}
                style={{ backgroundColor: raised }}
              />
            )}
            <Pill
              label="Done"
              kind="on"
              accessibilityLabel={`Done, ${shown}`}
              disabled={problem !== null}
              onPress={() => finish(pending)}
            />
          </View>
          <View>
            <DText s="title.sheet" aria-live="polite">
              {shown}
            </DText>
            {sign && (
              <DText s="body.sm" color={muted}>
                {sign}
              </DText>
            )}
          </View>
          <View style={styles.months}>
            {MONTHS.map((month) => (
              <View key={month} style={styles.month}>
                <Pill
                  kind={month === pending.month ? 'on' : 'plain'}
                  label={monthName(month).slice(0, 3)}
                  accessibilityLabel={monthName(month)}
                  selected={month === pending.month}
                  onPress={() => pick.setMonth(month)}
                />
              </View>
            ))}
          </View>
          <View style={styles.row}>
            <DText style={styles.words}>Day</DText>
            <Stepper label="Day" value={pending.day} min={1} max={maxDay(pending.month)} onChange={pick.setDay} />
          </View>
          <View style={styles.row}>
            <View style={styles.words}>
              <DText>Add the year</DText>
              <DText s="meta" color={muted}>
                {yearNote}
              </DText>
            </View>
            <Toggle label="Add the year" value={pick.hasYear} onChange={pick.setHasYear} />
          </View>
          {pick.hasYear && (
            <View style={styles.row}>
              <DText style={styles.words}>Year</DText>
              <Stepper label="Year" value={pick.year} min={1900} max={pick.lastYear} onChange={pick.setYear} />
            </View>
          )}
          <Said error>{problem}</Said>
        </ScrollView>
      </View>
      <WayOut hint="Closes the picker without changing your birthday" onPress={onClose} />
    </OverScreen>
  );
}

/**
 * The room fills the screen to hold the panel at its bottom, and `box-none` lets presses on its
 * empty part fall through to `Beside`. Twelve months at 25% make three rows of four; the negative
 * margin cancels the outer padding of the cells, so that the pills line up with the other rows.
 */
const styles = StyleSheet.create({
  room: { flex: 1, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  panel: { flexGrow: 0, borderTopLeftRadius: radius.xl, borderTopRightRadius: radius.xl },
  content: { gap: space.g16, padding: space.gutter },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g10, minHeight: 44 },
  words: { flex: 1, minWidth: 0 },
  months: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.g8, marginHorizontal: -space.g4 },
  month: { width: '25%', paddingHorizontal: space.g4 },
});
