/*
 * Draws a featured game as one pressable card with faces, two lines of text and a pill. The whole
 * card is a single button that speaks label; the glass inside is hidden from screen readers so its
 * texts aren't read a second time.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { Glass } from '@/games/kit/trivia/Glass';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { accentGround } from '@/games/kit/trivia/triviaButtons';
import type { GamePerson } from '../model/gamePerson';

type Props = {
  title: string;
  line: string;
  people: readonly GamePerson[];
  me: string | null;
  /** What a press does, in a word. */
  pill: string;
  /** What a screen reader says in place of all this. */
  label: string;
  onPress: () => void;
};

/**
 * With six people the first four are drawn, in the order given, and nothing marks the rest.
 */
const FACES = 4;

/** The one game of a circle that matters most to the user. */
export function OpenLobbyCard({ title, line, people, me, pill, label, onPress }: Props) {
  const t = useTrivia();
  const lines = useRoomyLine();
  return (
    <Press accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.press}>
      <Glass aria-hidden style={styles.card}>
        <View style={styles.faces}>
          {people.slice(0, FACES).map((person, at) => (
            <View key={person.userId} style={at > 0 && styles.over}>
              <PlayerHex {...person} me={me} w={30} h={34} size={12} />
            </View>
          ))}
        </View>
        <View style={styles.words}>
          <GText size={15} weight="600" numberOfLines={lines}>
            {title}
          </GText>
          <GText size={12.5} color={t.w(0.7)} numberOfLines={lines}>
            {line}
          </GText>
        </View>
        <View style={[styles.pill, accentGround(t)]}>
          <GText size={13} weight="700" color={t.onAccent}>
            {pill}
          </GText>
        </View>
      </Glass>
    </Press>
  );
}

/**
 * Each face is 30 wide and all but the first move 6 to the left, so four take 30 + 3 × 24 = 102.
 * The words keep at least 110; when a narrow card can't fit that beside the rest, the row wraps
 * instead of squeezing them.
 */
const styles = StyleSheet.create({
  press: { marginTop: 18 },
  card: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, padding: 14 },
  faces: { flexDirection: 'row' },
  over: { marginLeft: -6 },
  words: { flex: 1, minWidth: 110, gap: 2 },
  pill: { minHeight: 34, justifyContent: 'center', paddingHorizontal: 14, paddingVertical: 6, borderRadius: 999 },
});
