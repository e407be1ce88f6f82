/*
 * Lets a number be stepped up and down within its ends, by two buttons or as a slider for keys and
 * screen readers. Both ways run through the same `move`, which checks the ends and reports the new
 * number; the owner must pass it back as `value` before anything changes on screen. The slider is
 * an empty layer under the row that carries the name and range, while the rolling number is hidden
 * from screen readers so that it is not read twice.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { control } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { adjustable } from '@/platform/keys/adjustable';
import { within } from '@/within';
import { RoundButton } from '../../parts/RoundButton';
import { useHeldPress } from '../../useHeldPress';
import { Plus } from '../signs';
import { RollingNumber } from './RollingNumber';

type Props = {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
  /** What is counted, as in "Hour". */
  label: string;
  unit?: string;
};

/** A small whole number with a button on either side. It steps from where it stands, also between its own steps. */
export function Stepper({ value, onChange, min = 0, max = 99, step = 1, label, unit }: Props) {
  const { text, faint } = useDev2(); // the sheets that it stands on are of that palette
  // Looks only at the end that the step heads for, and wants room for a whole step. From 7 in
  // steps of 15 up to 45, up gives 22 and is fine, while down would give -8 and is refused rather
  // than cut to 0.
  const canMove = (direction: 1 | -1) => (direction > 0 ? value + step <= max : value - step >= min);
  function move(direction: 1 | -1) {
    // `within` matters when the value starts outside the range. With 30 and a `max` of 23, one
    // step down makes 29, which is brought to 23.
    if (canMove(direction)) onChange(within(value + direction * step, min, max));
  }
  const { view, button } = adjustable(move);
  const counted = label.toLowerCase();
  return (
    <View style={styles.row}>
      <View
        {...view}
        accessibilityLabel={label}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={value}
        aria-valuetext={unit ? `${value} ${unit}` : String(value)}
        style={StyleSheet.absoluteFill}
      />
      <StepButton {...button} label={`Fewer ${counted}`} disabled={!canMove(-1)} onPress={() => move(-1)}>
        <View style={[styles.minus, { backgroundColor: text }]} />
      </StepButton>
      <View aria-hidden style={styles.value}>
        <RollingNumber value={value} variant="display.2" />
        {unit ? (
          <Text variant="meta" color={faint}>
            {unit}
          </Text>
        ) : null}
      </View>
      <StepButton {...button} label={`More ${counted}`} disabled={!canMove(1)} onPress={() => move(1)}>
        <Plus size={16} color={text} />
      </StepButton>
    </View>
  );
}

type ButtonProps = ReturnType<typeof adjustable>['button'] & {
  label: string;
  disabled: boolean;
  onPress: () => void;
  children: ReactNode;
};

/**
 * `disabled` goes two ways: to the button with the other props, and to `useHeldPress`, which
 * supplies the press handling.
 */
function StepButton({ onPress, ...button }: ButtonProps) {
  const { sunken, text } = useDev2();
  const look = { ...step, box: { backgroundColor: sunken }, ink: text };
  return <RoundButton {...button} {...useHeldPress(onPress, button.disabled)} look={look} />;
}

/**
 * Read by `StepButton`. Inside `Stepper` the prop of the same name hides it.
 */
const step = {
  size: control.chipMinHeight,
  dim: 0.4,
  reach: control.chipMinHeight + 2 * control.hitSlop,
  press: PressScale,
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 13 },
  value: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'center', gap: 4, minWidth: 26 },
  minus: { width: 11, height: 1.6, borderRadius: 0.8 },
});
