/*
 * Lets the user pick a day, a month and, if they like, a year, on a sheet over the screen. The
 * choice lives as a draft in useBirthdayPick, and the chips, steppers and toggle only change that
 * draft. The caller hears of it once, through "Done" or "Delete"; closing the sheet in another way
 * drops the draft. Title, sign and error text are worked out from the draft at each render, so
 * they follow every tap.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { within } from '@/within';
import { RoundButton } from '@/ui/parts/RoundButton';
import { useHeldPress } from '@/ui/useHeldPress';
import { type Birthday, birthdayLabel, maxDay, signOf } from '../birthdays/birthdayRules';
import { useBirthdayPick } from '../birthdays/useBirthdayPick';
import { monthName } from '@/dayKey';
import { Button } from '@/ui/dev2/Button';
import { Chip } from '@/ui/dev2/Chip';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { Toggle } from '@/ui/dev2/Toggle';
import { OverScreen } from '@/ui/parts/OverScreen';
import { ObMinus, ObPlus } from './icons';
import { errInk, ink } from './inks';
import { OT } from './texts';

/**
 * Months count from 1 here, as the draft and the chips do: index 0 becomes 1 and index 11 becomes
 * 12.
 */
const MONTHS = Array.from({ length: 12 }, (_, index) => index + 1);

type Props = {
  /**
   * Null means that no birthday is set yet, and the sheet then offers no "Delete".
   */
  value: Birthday | null;
  /** Called when the user is done, or deletes what was there. */
  onChange: (value: Birthday | null) => void;
  /**
   * The sheet can't hide itself. The parent has to stop rendering it here, and this is also called
   * straight after onChange.
   */
  onClose: () => void;
};

/** Chooses a birthday. It is open for as long as it is there. */
export function BirthdaySheet({ value, onChange, onClose }: Props) {
  const palette = useDev2();
  // The saved value is only handed in as the start of the draft. The problem is null while the
  // draft can be accepted; any text in it is shown below the steppers and locks "Done".
  const { pending, problem, year, lastYear, hasYear, setMonth, setDay, setYear, setHasYear } = useBirthdayPick(value);
  const { month } = pending;
  // Both buttons end here, "Done" with the draft and "Delete" with null. The value is handed over
  // before the parent is asked to take the sheet away.
  function finish(chosen: Birthday | null) {
    onChange(chosen);
    onClose();
  }
  // The upper end of the day stepper depends on the month alone, so a day that a chosen year
  // doesn't have is not stopped by the stepper. The year stepper exists only while the toggle is
  // on, and runs from 1900 to the hook's last year.
  return (
    <OverScreen onClose={onClose}>
      <Sheet
        title={birthdayLabel(pending, true)}
        sub={signOf(pending.month, pending.day) ?? undefined}
        onClose={onClose}
      >
        <SheetScroll hasFoot>
          <View style={styles.content}>
            <View style={styles.months}>
              {MONTHS.map((each) => (
                <View key={each} style={styles.month}>
                  <Chip
                    small
                    label={monthName(each).slice(0, 3)}
                    picked={each === month}
                    onPress={() => setMonth(each)}
                  />
                </View>
              ))}
            </View>
            <Stepper label="Day" value={pending.day} min={1} max={maxDay(month)} onChange={setDay} />
            <View style={styles.row}>
              <View style={styles.words}>
                <OT size={15} lh={20} weight="600" color={ink(palette)}>
                  Add the year
                </OT>
                <OT size={12.5} lh={18} color={palette.over(0.7)}>
                  Only you ever see the year.
                </OT>
              </View>
              <Toggle label="Add the year" value={hasYear} onChange={setHasYear} />
            </View>
            {hasYear && <Stepper label="Year" value={year} min={1900} max={lastYear} onChange={setYear} />}
            {problem && (
              <OT size={13} lh={18} color={errInk(palette)} accessibilityLiveRegion="assertive">
                {problem}
              </OT>
            )}
          </View>
        </SheetScroll>
        <View style={styles.buttons}>
          {value && <Button label="Delete" variant="danger" onPress={() => finish(null)} style={styles.button} />}
          <Button label="Done" disabled={problem !== null} onPress={() => finish(pending)} style={styles.button} />
        </View>
      </Sheet>
    </OverScreen>
  );
}

type StepperProps = { label: string; value: number; min: number; max: number; onChange: (value: number) => void };

/**
 * Holds no number itself: each press reports a new value, and the figure changes when the parent
 * passes it back.
 */
function Stepper({ label, value, min, max, onChange }: StepperProps) {
  const palette = useDev2();
  // At either end the matching button is disabled as well, so with a minimum of 1 and a value of 1
  // "one less" can't be pressed.
  const step = (by: number) => onChange(within(value + by, min, max));
  return (
    <View style={styles.row}>
      <OT size={15} lh={20} weight="600" color={ink(palette)} style={styles.words}>
        {label}
      </OT>
      <StepButton label={`${label}, one less`} disabled={value <= min} onPress={() => step(-1)} Icon={ObMinus} />
      <DText s="figure" accessibilityLiveRegion="polite" color={ink(palette)} style={styles.number}>
        {value}
      </DText>
      <StepButton label={`${label}, one more`} disabled={value >= max} onPress={() => step(1)} Icon={ObPlus} />
    </View>
  );
}

type StepButtonProps = { label: string; disabled: boolean; onPress: () => void; Icon: typeof ObPlus };

/**
 * The hook gets the disabled state too, besides the button, because the press handlers that are
 * spread in come from the hook.
 */
function StepButton({ label, disabled, onPress, Icon }: StepButtonProps) {
  const palette = useDev2();
  return (
    <RoundButton
      look={{ size: 40, box: { backgroundColor: palette.over(0.08) }, ink: ink(palette), dim: 0.4, reach: 48 }}
      label={label}
      disabled={disabled}
      {...useHeldPress(onPress, disabled)}
    >
      <Icon color={ink(palette)} />
    </RoundButton>
  );
}

/**
 * A month takes 25% of the width, so the twelve chips make three rows of four. The margin of -4
 * cancels the outer padding of 4, which lines the chips up with the rows below. The figure's
 * minimum width keeps the step buttons in place when 9 becomes 10.
 */
const styles = StyleSheet.create({
  content: { gap: 16 },
  months: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, rowGap: 8 },
  month: { width: '25%', paddingHorizontal: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0 },
  number: { minWidth: 58, textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1 },
});
