/*
 * Two steppers side by side set an hour and a minute, both held by the caller. They report
 * separately, so stepping the minute never carries into the hour.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Stepper } from '@/ui/classic/dates/Stepper';

export type Clock = { hour: number; minute: number };

/**
 * Hours go up to 23. Minutes move in quarters and stop at 45, so a step up never gives 60.
 */
type Props = Clock & { onHour: (hour: number) => void; onMinute: (minute: number) => void };

export function TimeSteppers({ hour, minute, onHour, onMinute }: Props) {
  const { body } = useDev2();
  return (
    <View style={styles.steppers}>
      <View style={styles.stepper}>
        <DText s="body.sm" color={body}>
          Hour
        </DText>
        <Stepper label="Hour" max={23} value={hour} onChange={onHour} />
      </View>
      <View style={styles.stepper}>
        <DText s="body.sm" color={body}>
          Minute
        </DText>
        <Stepper label="Minute" max={45} step={15} value={minute} onChange={onMinute} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  steppers: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 10 },
  stepper: { flexDirection: 'row', alignItems: 'center', gap: 10 },
});
