import { StyleSheet, View } from 'react-native';
import { counted } from '@/counted';
import { from0To1 } from '@/within';
import { useTrivia } from '../look/gameLook';

/** How a question went; "done" has nothing to say about that. */
export type ProgressMark = 'right' | 'wrong' | 'done' | null | undefined;

type DotsProps = {
  count: number;
  /** The current question, from 0; the same as `count` at the results. */
  at: number;
  marks: readonly ProgressMark[];
};

/** A bar for each question. */
export function ProgressDots({ count, at, marks }: DotsProps) {
  const { right, wrong, ink, w } = useTrivia();
  function colourOf(bar: number) {
    const mark = marks[bar];
    if (mark === 'right' || mark === 'wrong') return mark === 'right' ? right : wrong;
    return bar === at ? ink : w(mark === 'done' ? 0.5 : 0.15);
  }
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`Question ${Math.min(at + 1, count)} of ${count}`}
      style={styles.dots}
    >
      {Array.from({ length: count }, (_, bar) => (
        <View key={bar} style={[styles.dot, { backgroundColor: colourOf(bar) }]} />
      ))}
    </View>
  );
}

type TimerProps = {
  deadline: unknown;
  /** How long the clock runs. */
  seconds: number;
  /** Null when the game has no clock. */
  left: number | null;
  revealed: boolean;
};

/** From here on the clock warns. */
const LATE = 5;

export function TimerBar({ deadline, seconds, left, revealed }: TimerProps) {
  const { acc, wrong, w } = useTrivia();
  const runs = !revealed && !!deadline && left !== null && seconds > 0;
  const share = runs ? from0To1(left / seconds) : 0;
  const said = left === null ? 'No clock' : `${counted(left, 'second')} left`;
  const fill = { width: `${share * 100}%`, backgroundColor: left !== null && left <= LATE ? wrong : acc } as const;
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={said}
      style={[styles.track, { backgroundColor: w(0.1) }]}
    >
      <View style={[styles.fill, fill]} />
    </View>
  );
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', gap: 5 },
  dot: { flex: 1, height: 5, borderRadius: 3 },
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  fill: { height: '100%' },
});
