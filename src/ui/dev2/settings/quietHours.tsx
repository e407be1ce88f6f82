/*
 * Shows the quiet hours in two forms: two labelled times with room for a control beside them, or
 * one large line of text. Neither form parses or changes a time; the strings are shown as they
 * come, and a press goes to the caller. Only `QuietTimes` copes with times that aren't known yet.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { Kicker } from './texts';

type TimesProps = {
  /** As in "22:00". Nothing while it loads. */
  from?: string | null;
  until?: string | null;
  /** Stands beside the times, in reach by itself. */
  right?: ReactNode;
  note?: string;
  onPress: () => void;
};

/** When it is quiet, and the way to change it. */
export function QuietTimes({ from, until, right, note, onPress }: TimesProps) {
  const { muted } = useDev2();
  // `right` stands outside the `Press`, so a switch there isn't nested in a button. The spoken
  // label names both times or neither: with only "22:00" known it is plain "Quiet hours".
  return (
    <View>
      <View style={styles.line}>
        <Press
          onPress={onPress}
          accessibilityRole="button"
          accessibilityLabel={from && until ? `Quiet hours from ${from} until ${until}. Change them` : 'Quiet hours'}
          style={styles.times}
        >
          <Time name="From" time={from} />
          <Time name="Until" time={until} />
        </Press>
        {right}
      </View>
      {note ? (
        <DText s="meta" color={muted} style={styles.note}>
          {note}
        </DText>
      ) : null}
    </View>
  );
}

function Time({ name, time }: { name: string; time?: string | null }) {
  const { accent } = useDev2();
  // A time that is empty or not there yet becomes a no-break space, which holds the line's height
  // so that nothing jumps when the time arrives.
  return (
    <View style={styles.time}>
      <Kicker color={accent.text}>{name}</Kicker>
      <DText s="figure" numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.figure}>
        {time || '\u00A0'}
      </DText>
    </View>
  );
}

type RangeProps = { from: string; until: string; onPress: () => void; disabled?: boolean };

/** The quiet hours as the one big thing of their page. */
export function QuietRange({ from, until, onPress, disabled = false }: RangeProps) {
  const { accent } = useDev2();
  // `useFittingLine` is a hook although it is called inside the markup, so it mustn't end up
  // behind a condition. The explicit blanks keep "to" apart from the times, as JSX drops the space
  // at a line break.
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      accessibilityRole="button"
      accessibilityLabel={`Quiet hours from ${from} to ${until}`}
      accessibilityHint="Opens a picker for both times"
      style={[styles.range, disabled && styles.disabled]}
    >
      <DText s="figure.lg" {...useFittingLine()} style={styles.rangeFigure}>
        {from}{' '}
        <DText s="figure.lg" weight="300" color={accent.base} style={styles.rangeFigure}>
          to
        </DText>{' '}
        {until}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  times: { flex: 1, flexDirection: 'row', gap: 12 },
  time: { flex: 1, minWidth: 0 },
  figure: { fontSize: 28, lineHeight: 34 },
  note: { marginTop: 10 },
  range: { alignSelf: 'flex-start', maxWidth: '100%', marginTop: 12 },
  rangeFigure: { fontSize: 40, lineHeight: 44 },
  disabled: { opacity: 0.5 },
});
