/*
 * Draws the bar over a question: the way out and the question's number on the left, everybody's
 * points on the right. PlayTop keeps no state and passes its props on to QuestionPill and
 * ScoreChips. When the bar is too narrow, the left side keeps its size and the points give way, so
 * the way out stays in reach.
 */
import { StyleSheet, View } from 'react-native';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { PlayerHex } from './PlayerHex';
import { RoundButton } from './triviaButtons';

/**
 * Shows both numbers as they come, so `at` must already count from 1.
 */
export function QuestionPill({ at, of }: { at: number; of: number }) {
  return (
    <View style={[styles.pill, { backgroundColor: useTrivia().w(0.08) }]}>
      <GText size={13} weight="600" tabular numberOfLines={1}>
        Question {at} of {of}
      </GText>
    </View>
  );
}

/**
 * Drawn in the order given, so those at the end are the first to be cut off. The userId is the key
 * of a chip and must not come twice.
 */
type ScoresProps = { people: readonly (GamePerson & { score: number })[]; me: string | null };

/** Everybody's points. What finds no room is cut off. */
export function ScoreChips({ people, me }: ScoresProps) {
  const { w } = useTrivia();
  // Each chip is a single element to a screen reader, read as "You, 3" or "Noor, 3", so the letter
  // and the number inside are not read apart.
  return (
    <View style={styles.scores}>
      {people.map(({ userId, name, score }) => (
        <View
          key={userId}
          accessible
          accessibilityRole="image"
          accessibilityLabel={`${userId === me ? 'You' : name}, ${score}`}
          style={[styles.score, { backgroundColor: w(0.08) }]}
        >
          <PlayerHex userId={userId} name={name} me={me} w={20} h={22} size={9.5} />
          <GText size={13} weight="700" tabular>
            {score}
          </GText>
        </View>
      ))}
    </View>
  );
}

type TopProps = {
  onClose: () => void;
  /** The question's number, from 1. */
  at: number;
  /**
   * How many questions the game has.
   */
  of: number;
  scores: ScoresProps['people'];
  /**
   * With null nobody matches, and everybody is read out by name.
   */
  me: string | null;
};

export function PlayTop({ onClose, at, of, scores, me }: TopProps) {
  return (
    <View style={styles.top}>
      <View style={styles.left}>
        <RoundButton glyph="✕" label="Leave this game" size={36} glyphSize={15} edge onPress={onClose} />
        <QuestionPill at={at} of={of} />
      </View>
      <ScoreChips people={scores} me={me} />
    </View>
  );
}

/**
 * The scores may shrink and clip what runs over, while `left` has a flexShrink of 0; the two only
 * work as a pair.
 */
const styles = StyleSheet.create({
  pill: { paddingHorizontal: 12, paddingVertical: 8, borderRadius: 999 },
  scores: { flexShrink: 1, minWidth: 0, flexDirection: 'row', gap: 6, overflow: 'hidden' },
  score: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 5,
    paddingLeft: 7,
    paddingRight: 10,
    borderRadius: 999,
  },
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  left: { flexDirection: 'row', alignItems: 'center', gap: 8, flexShrink: 0 },
});
