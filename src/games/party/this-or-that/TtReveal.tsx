/*
 * Draws the outcome of one pair after the picking: faces, a Match or Split kicker, a headline, a
 * row of marks and a line about what comes next. It keeps no state and works nothing out; isMatch,
 * head and line have the shape that revealWords returns, so a caller can spread that result in.
 */
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { Faces } from '@/games/party/page/Faces';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Props = {
  people: readonly GamePerson[];
  me: string | null;
  isMatch: boolean;
  head: string;
  line: string | null;
  /** How each pair went so far. */
  marks: readonly ('right' | 'wrong' | null)[];
  next: string;
};

/**
 * Caps the faces, while the overlap goes by the full count: eight people show five faces with an
 * overlap of 32, two people show both with 14.
 */
const FACES = 5;

/**
 * A mark's word doubles as the colour key in t, so 'right' and 'wrong' must exist there; null
 * falls back to a faint bar. The bars are hidden from screen readers, which get the outcome from
 * the polite live headline instead.
 */
export function TtReveal({ people, me, isMatch, head, line, marks, next }: Props) {
  const t = useTrivia();
  return (
    <>
      <View style={styles.middle}>
        <Faces people={people.slice(0, FACES)} me={me} w={84} h={95} size={30} overlap={people.length > 2 ? 32 : 14} />
        <GText size={13} ls={1} upper color={isMatch ? t.accT : t.w(0.6)} style={styles.kicker}>
          {isMatch ? 'Match' : 'Split'}
        </GText>
        <GText
          size={32}
          lh={38}
          weight="700"
          center
          accessibilityRole="header"
          aria-live="polite"
          maxFontSizeMultiplier={1.25}
        >
          {head}
        </GText>
        {line && (
          <GText size={14} lh={20} center color={t.w(0.7)}>
            {line}
          </GText>
        )}
      </View>
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.marks}>
        {marks.map((mark, at) => (
          <View key={at} style={[styles.mark, { backgroundColor: mark ? t[mark] : t.w(0.15) }]} />
        ))}
      </View>
      <GText size={13} center tabular color={t.w(0.7)} style={styles.next}>
        {next}
      </GText>
    </>
  );
}

const styles = StyleSheet.create({
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 8, paddingVertical: 16 },
  kicker: { marginTop: 14 },
  marks: { flexDirection: 'row', gap: 4 },
  mark: { flex: 1, height: 4, borderRadius: 2 },
  next: { marginTop: 14, minHeight: 24 },
});
