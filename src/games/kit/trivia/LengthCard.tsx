/*
 * Shows a count of questions between two buttons that move it along a list of allowed counts. The
 * value belongs to the caller: a press hands the neighbouring count to onChange, and the card
 * changes once that comes back as value. Where there is no neighbour, stepTo gives no handler, and
 * the missing handler also picks the duller look of that button.
 */
import { StyleSheet, View } from 'react-native';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { edged } from '@/ui/dev2/buttonLook';
import { RoundButton } from '@/ui/parts/RoundButton';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { useLargeText } from '../look/useLargeText';
import { Sign } from './Sign';
import { accentGround } from './triviaButtons';

type Props = {
  title: string;
  hint: string;
  /**
   * Shown as it is, even if it is not among the steps; then neither button leads anywhere.
   */
  value: number;
  /** The counts to choose from, in order. */
  steps: readonly number[];
  /**
   * Without it the count can be read but not changed.
   */
  onChange?: (value: number) => void;
};

/** How many questions a game has. */
export function LengthCard({ title, hint, value, steps, onChange }: Props) {
  const t = useTrivia();
  const isLarge = useLargeText(); // the words have the whole width then
  // -1 for a value that is not among the steps, which stepTo has to rule out.
  const at = steps.indexOf(value);
  /** What a press leads to, where there is such a count. */
  function stepTo(next: number) {
    // For an unknown value `at + 1` would be 0, and the button for more would lead to the first
    // step; the check on `at` prevents that. Past either end the lookup itself gives undefined.
    const count = at < 0 ? undefined : steps[next];
    return onChange && count !== undefined ? () => onChange(count) : undefined;
  }
  // With the steps 5, 7 and 10 and the value 7, these lead to 5 and 10. At 10, the second looks up
  // steps[3] and stays undefined.
  const [fewer, more] = [stepTo(at - 1), stepTo(at + 1)];
  const round = { size: 38, ink: t.ink };
  // The bars are drawn for 5, 7 and 10 whatever the steps are, 20, 28 and 40 wide, and light up as
  // far as the value reaches: 7 lights two. They are hidden from screen readers, which get the
  // count from the number's own label.
  return (
    <View
      style={[
        styles.card,
        !isLarge && styles.row,
        backgroundImage(`linear-gradient(160deg, ${t.w(0.09)}, ${t.w(0.03)})`),
        { borderColor: t.w(0.12), boxShadow: `inset 0px 1px 0px ${t.w(0.1)}` },
      ]}
    >
      <View style={[styles.words, !isLarge && styles.beside]}>
        <GText size={15} weight="600">
          {title}
        </GText>
        <GText size={12} color={t.w(0.6)}>
          {hint}
        </GText>
        <View aria-hidden style={styles.bars}>
          {[5, 7, 10].map((count) => (
            <View
              key={count}
              style={[styles.bar, { width: 4 * count, backgroundColor: count <= value ? t.acc : t.w(0.15) }]}
            />
          ))}
        </View>
      </View>
      <View style={styles.stepper}>
        <RoundButton look={{ ...round, box: edged(t.w(0.08), t.w(0.14)) }} label="Fewer questions" onPress={fewer}>
          <Sign glyph="−" size={20} color={fewer ? t.ink : t.w(0.3)} />
        </RoundButton>
        <GText
          size={32}
          lh={38}
          weight="700"
          tabular
          center
          maxFontSizeMultiplier={1.25}
          role="group"
          accessibilityLabel={`${value} questions`}
          style={styles.value}
        >
          {value}
        </GText>
        <RoundButton
          look={{ ...round, box: more ? accentGround(t) : { backgroundColor: t.w(0.25) } }}
          label="More questions"
          onPress={more}
        >
          <Sign glyph="+" size={20} color={t.onAccent} />
        </RoundButton>
      </View>
    </View>
  );
}

/**
 * The number's minimum width keeps the buttons in place while its digits need less than 48.
 */
const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderWidth: 1, borderRadius: 24 },
  row: { flexDirection: 'row', alignItems: 'center' },
  words: { gap: 4 },
  beside: { flex: 1, minWidth: 0 },
  bars: { flexDirection: 'row', gap: 4, marginTop: 6 },
  bar: { height: 4, borderRadius: 2 },
  stepper: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  value: { minWidth: 48 },
});
