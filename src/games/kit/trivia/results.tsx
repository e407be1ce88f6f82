/*
 * Draws the end of a game: a centred head, and a card for each player with rank, score and a bar
 * of marks. The two share only their styles, and the caller puts them together, sorts the players
 * and works out the ranks. Nothing here checks that `score`, `of` and `marks` agree.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { PlayerHex } from './PlayerHex';
import type { ProgressMark } from './progress';

type HeadProps = {
  /** How many questions there were, and which. */
  count: number;
  pack: string;
  head: string;
  line: string;
};

/**
 * The title is a live region, so a screen reader speaks it when it changes, after what it is
 * saying.
 */
export function ResultsHead({ count, pack, head, line }: HeadProps) {
  const { accT, w } = useTrivia();
  return (
    <View style={styles.head}>
      <GText size={13} ls={1} upper center color={accT}>
        {count} questions · {pack}
      </GText>
      <GText size={40} lh={44} weight="700" center accessibilityRole="header" aria-live="polite" style={styles.title}>
        {head}
      </GText>
      <GText size={14} center color={w(0.7)}>
        {line}
      </GText>
    </View>
  );
}

/**
 * The row is read as one sentence made of these, such as "1. Ada. In front. 6 of 10.", in place of
 * its separate texts. The marks are hidden from screen readers, so what matters in them has to be
 * in `note` or `score`.
 */
type CardProps = {
  rank: number;
  userId: string;
  name: string;
  /** Whose initial shows, where it isn't that of `name`. */
  letterOf?: string;
  note: string;
  score: number;
  of: number;
  /** How each question went. */
  marks: readonly ProgressMark[];
  /** In front. */
  lead: boolean;
  /**
   * Goes on to PlayerHex; the card itself doesn't compare it with `userId`, so the user's own card
   * shows whatever `name` says.
   */
  me: string | null;
  /** The place among the cards, which come in one after the other. */
  index: number;
};

/** How somebody did. */
export function ResultCard({
  rank,
  userId,
  name,
  letterOf = name,
  note,
  score,
  of,
  marks,
  lead,
  me,
  index,
}: CardProps) {
  const { soft, acc, w, right } = useTrivia();
  const lines = useRoomyLine();
  // `lead` is the caller's word and isn't derived from `rank`, so players who are level can both
  // be lit.
  const ground = lead
    ? { backgroundColor: soft, borderWidth: 1.5, borderColor: acc }
    : { backgroundColor: w(0.06), borderWidth: 1, borderColor: w(0.12) };
  // Only "right" gets a colour in the bar: wrong, done and missing marks look alike, unlike in
  // ProgressDots. The marks share the width evenly, however many there are, and an empty list
  // leaves out the bar with its margin.
  return (
    <Enter index={index} style={[styles.card, ground]}>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={`${rank}. ${name}. ${note}. ${score} of ${of}.`}
        style={styles.row}
      >
        <GText size={15} weight="700" tabular color={w(0.6)} style={styles.rank}>
          {rank}
        </GText>
        <PlayerHex userId={userId} name={letterOf} me={me} w={44} h={50} size={18} />
        <View style={styles.words}>
          <GText size={17} weight="600" numberOfLines={lines}>
            {name}
          </GText>
          <GText size={12.5} color={w(0.65)}>
            {note}
          </GText>
        </View>
        <GText size={38} lh={44} weight="700" tabular maxFontSizeMultiplier={1.25}>
          {score}
          <GText size={14} color={w(0.55)}>
            /{of}
          </GText>
        </GText>
      </View>
      {marks.length > 0 && (
        <View aria-hidden style={styles.marks}>
          {marks.map((mark, at) => (
            <View key={at} style={[styles.mark, { backgroundColor: mark === 'right' ? right : w(0.15) }]} />
          ))}
        </View>
      )}
    </Enter>
  );
}

/**
 * The marks start where the hexagon does: 30 is the least width of `rank`, 18, and the gap of the
 * row, 12.
 */
const styles = StyleSheet.create({
  head: { alignItems: 'center' },
  title: { marginTop: 8, marginBottom: 6 },
  card: { padding: 14, borderRadius: 22 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rank: { minWidth: 18 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  marks: { flexDirection: 'row', gap: 4, marginTop: 12, marginLeft: 30 },
  mark: { flex: 1, height: 8, borderRadius: 4 },
});
