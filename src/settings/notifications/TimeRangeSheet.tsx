/*
 * Lets the user pick a start and an end in quarters of an hour, as a draft of its own that leaves
 * through onSave. The two props are read once, rounded to quarters, and from then on the steppers
 * change the local state. Both times are minutes after midnight throughout; hours and minutes are
 * split apart just for the steppers and put together again on each step. The sentence from
 * rangeLine says what the range means, and its null also blocks saving.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Stepper } from '@/ui/classic/dates/Stepper';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { Kicker } from '@/ui/dev2/settings/texts';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { OverScreen } from '@/ui/parts/OverScreen';
import { clockOfMinutes } from './notificationPrefs';
import { rangeLine, toQuarter } from './timeRange';

type Props = {
  /** In minutes after midnight. */
  start: number;
  /**
   * May be smaller than start: 1380 to 390 runs from 23:00 over midnight to 06:30.
   */
  end: number;
  /**
   * Gets multiples of 15 that differ from each other. Closing the sheet is left to the caller.
   */
  onSave: (from: number, until: number) => void;
  onClose: () => void;
};

/** Picks when quiet hours begin and end. */
export function TimeRangeSheet({ start, end, onSave, onClose }: Props) {
  const p = useDev2();
  // Rounded because the minute stepper knows just 0, 15, 30 and 45: a stored 397 opens as 390, or
  // 06:30. The stored time itself stays until the user saves.
  const [from, setFrom] = useState(() => toQuarter(start));
  const [until, setUntil] = useState(() => toQuarter(end));
  // Null when both times are equal, which can also come from rounding: 1380 and 1385 both open as
  // 23:00.
  const line = rangeLine(from, until);
  return (
    <OverScreen label="Your quiet hours" fades={false} onClose={onClose}>
      <Sheet title="Your quiet" tail="hours." onClose={onClose}>
        <SheetScroll>
          <View style={styles.parts}>
            <Time label="From" value={from} onChange={setFrom} />
            <Time label="Until" value={until} onChange={setUntil} />
            <DText s="body.sm" color={line === null ? p.warning : p.muted} aria-live="polite">
              {line ?? 'Pick two different times.'}
            </DText>
            <BigButton
              label={`Save ${clockOfMinutes(from)} to ${clockOfMinutes(until)}`}
              disabled={line === null}
              onPress={() => onSave(from, until)}
            />
          </View>
        </SheetScroll>
      </Sheet>
    </OverScreen>
  );
}

type TimeProps = { label: string; value: number; onChange: (minutes: number) => void };

/**
 * Keeps no state. Each stepper replaces its own part and carries the other over, so going past 45
 * minutes does not add an hour.
 */
function Time({ label, value, onChange }: TimeProps) {
  // For 1395 the minute is 15 and the hour (1395 - 15) / 60 = 23. With the maxima below, the
  // latest time is 23 * 60 + 45 = 1425, still within the day.
  const minute = value % 60;
  const hour = (value - minute) / 60;
  return (
    <View style={styles.time}>
      <View style={styles.head}>
        <Kicker accent>{label}</Kicker>
        <DText s="figure" maxFontSizeMultiplier={1.2} style={styles.figure}>
          {clockOfMinutes(value)}
        </DText>
      </View>
      <View style={styles.steppers}>
        <Part name="Hour">
          <Stepper label={`${label} hour`} value={hour} max={23} onChange={(next) => onChange(next * 60 + minute)} />
        </Part>
        <Part name="Minute">
          <Stepper
            label={`${label} minute`}
            value={minute}
            max={45}
            step={15}
            onChange={(next) => onChange(hour * 60 + next)}
          />
        </Part>
      </View>
    </View>
  );
}

/**
 * The name is hidden from screen readers because the stepper inside has a fuller label, such as
 * "From hour".
 */
function Part({ name, children }: { name: string; children: ReactNode }) {
  const { muted } = useDev2();
  return (
    <View style={styles.part}>
      <DText s="small" color={muted} aria-hidden>
        {name}
      </DText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  parts: { gap: space.g18 },
  time: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.g14 },
  head: { gap: space.g4 },
  figure: { fontSize: 28, lineHeight: 34, fontVariant: ['tabular-nums'] },
  steppers: { gap: space.g8 },
  part: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.g10 },
});
