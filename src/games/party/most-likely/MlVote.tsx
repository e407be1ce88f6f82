/*
 * Asks who fits the prompt best and shows a card for each person to vote with. The vote itself
 * lives with the caller: a press goes out through `onPick`, and the card is marked once `picked`
 * comes back with that id. The user is among the choices if `people` holds them.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { useTileWidth } from '@/games/kit/trivia/tiles';
import { FootNote } from '@/games/kit/trivia/verdicts';
import { cardLook } from '@/games/party/page/cards';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Props = {
  /** The rest of the question. */
  line: string;
  people: readonly GamePerson[];
  me: string | null;
  /**
   * The id of the person voted for; with null no card is marked.
   */
  picked: string | null;
  /** Absent when the user can't vote now. */
  onPick?: (userId: string) => void;
  status: string;
};

export function MlVote({ line, people, me, picked, onPick, status }: Props) {
  const t = useTrivia();
  // Worked out once for three cards in a row and handed to each, so that all are equally wide.
  const width = useTileWidth(3);
  // Without `onPick` the cards get no handler either, which disables them while the vote stays
  // visible. The prompt's type grows with the system's text size only up to 1.25 times, from 24 to
  // 30.
  return (
    <>
      <View style={[styles.prompt, cardLook(t)]}>
        <GText size={13} color={t.accT}>
          Who’s most likely to…
        </GText>
        <GText size={24} lh={30} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
          …{line}
        </GText>
      </View>
      <View style={styles.faces}>
        {people.map((person, index) => (
          <Enter key={person.userId} index={index}>
            <FaceCard
              person={person}
              me={me}
              picked={picked === person.userId}
              width={width}
              onPress={onPick && (() => onPick(person.userId))}
            />
          </Enter>
        ))}
      </View>
      <FootNote>{status}</FootNote>
    </>
  );
}

type FaceProps = { person: GamePerson; me: string | null; picked: boolean; width: number; onPress?: () => void };

/**
 * The picked card stays pressable as long as it has a handler, so a second press reports the same
 * person again.
 */
function FaceCard({ person, me, picked, width, onPress }: FaceProps) {
  const t = useTrivia();
  const lines = useRoomyLine();
  const name = person.userId === me ? 'Me' : person.name;
  // A picked card may take three lines, because "your vote" is added to the name and would
  // otherwise be the part cut off.
  return (
    <Press
      onPress={onPress}
      disabled={!onPress}
      popOn={picked}
      accessibilityRole="button"
      accessibilityLabel={picked ? `${name}, your vote` : `Vote for ${name}`}
      accessibilityState={{ selected: picked, disabled: !onPress }}
      style={[styles.face, { width }, cardLook(t, picked)]}
    >
      <PlayerHex {...person} me={me} w={48} h={54} size={18} />
      <GText size={13} lh={17} weight="600" center numberOfLines={picked ? 3 : lines} style={styles.name}>
        {picked ? `${name} · your vote` : name}
      </GText>
    </Press>
  );
}

/**
 * The name is held to the card's width, so a long one wraps or is cut inside it.
 */
const styles = StyleSheet.create({
  prompt: { gap: 6, padding: 18, borderRadius: 24, marginBottom: 14 },
  faces: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  face: { alignItems: 'center', gap: 7, paddingVertical: 12, paddingHorizontal: 6, borderRadius: 20, minHeight: 102 },
  name: { maxWidth: '100%' },
});
