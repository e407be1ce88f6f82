/*
 * Shows the week as a line of small checkboxes, one for each entry of `WEEK_HEAD`. It holds no
 * state: `days` says what is ticked and a press only reports a number, so the caller has to pass
 * new `days` before a tick changes.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { WEEK_HEAD } from '@/dayKey';

type Props = {
  /** From 1 for Monday to 7 for Sunday. */
  days: readonly number[];
  onToggle: (day: number) => void;
  disabled?: boolean;
};

/** Days of the week to tick. */
export function Weekdays({ days, onToggle, disabled = false }: Props) {
  const { accent, onAccent, muted, hair } = useDev2();
  return (
    <View style={[styles.week, disabled && styles.disabled]}>
      {WEEK_HEAD.map(({ short, long }, i) => {
        // The index counts from 0 and the days from 1, so `WEEK_HEAD` has to begin with Monday:
        // index 0 is day 1, index 6 is day 7.
        const isOn = days.includes(i + 1);
        // The slop of 3 at each side meets in the middle of the gap of 6.
        return (
          <Press
            key={long}
            onPress={() => onToggle(i + 1)}
            disabled={disabled}
            popOn={isOn}
            hitSlop={{ top: 4, bottom: 4, left: 3, right: 3 }}
            accessibilityRole="checkbox"
            accessibilityLabel={long}
            aria-checked={isOn}
            style={[
              styles.day,
              isOn ? { backgroundColor: accent.base, borderColor: accent.base } : { borderColor: hair.dash },
            ]}
          >
            <DText s="last" weight="600" color={isOn ? onAccent : muted}>
              {short}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  week: { flexDirection: 'row', gap: 6, marginTop: 16 },
  disabled: { opacity: 0.5 },
  day: {
    flex: 1,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.tile,
  },
});
