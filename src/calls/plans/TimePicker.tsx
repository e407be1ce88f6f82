/*
 * Offers the choice of a start and keeps no state of its own: a press hands the parent a whole new
 * TimeWish, copied from `value` with one field changed. The usual times come first unless
 * `isFree`; the days and the clock show only while the choice is 'pick'. With `isFree` the parent
 * must pass a wish whose choice is 'pick', or there is nothing to press.
 */
import { StyleSheet, View } from 'react-native';
import { weekdayName } from '@/dayKey';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { XChip } from '@/details/kit/controls';
import { Stepper } from '@/ui/classic/dates/Stepper';
import { QUICK_TIMES, type TimeWish } from './planTimes';

type Props = {
  value: TimeWish;
  onChange: (value: TimeWish) => void;
  now: Date;
  /** There are no times to choose with one press. */
  isFree: boolean;
};

/** Chooses one of the usual times, or a day of the next week with an hour and a minute. */
export function TimePicker({ value, onChange, now, isFree }: Props) {
  return (
    <View style={styles.parts}>
      {!isFree && (
        <View style={styles.chips}>
          {QUICK_TIMES.map(({ key, label }) => (
            <XChip
              key={key}
              label={label}
              picked={key === value.choice}
              onPress={() => onChange({ ...value, choice: key })}
            />
          ))}
        </View>
      )}
      {value.choice === 'pick' && (
        <>
          <View style={styles.chips}>
            {[0, 1, 2, 3, 4, 5, 6].map((day) => (
              <XChip
                key={day}
                label={dayName(day, now)}
                picked={day === value.day}
                onPress={() => onChange({ ...value, day })}
              />
            ))}
          </View>
          <View style={styles.clock}>
            <Figure label="Hour" max={23} value={value.hour} onChange={(hour) => onChange({ ...value, hour })} />
            <Figure
              label="Minute"
              max={45}
              step={15}
              value={value.minute}
              onChange={(minute) => onChange({ ...value, minute })}
            />
          </View>
        </>
      )}
    </View>
  );
}

/**
 * Counts in calendar days rather than in steps of 24 hours, so a change of the clocks can't name
 * the wrong day. A date past the end of the month rolls over: 3 days ahead of 30 January is 33
 * January, which is 2 February.
 */
function dayName(ahead: number, now: Date): string {
  if (ahead < 2) return ahead === 0 ? 'Today' : 'Tomorrow';
  return weekdayName(new Date(now.getFullYear(), now.getMonth(), now.getDate() + ahead)).slice(0, 3);
}

type FigureProps = { label: string; max: number; step?: number; value: number; onChange: (value: number) => void };

/**
 * The drawn label is hidden from screen readers, as Stepper gets the same words among its props.
 */
const Figure = (props: FigureProps) => (
  <View style={styles.figure}>
    <DText s="body.sm" aria-hidden>
      {props.label}
    </DText>
    <Stepper {...props} />
  </View>
);

const styles = StyleSheet.create({
  parts: { gap: space.g14, marginTop: space.g10 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8 },
  clock: { gap: space.g10 },
  figure: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.g8,
  },
});
