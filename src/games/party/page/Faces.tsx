import { View } from 'react-native';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Props = {
  people: readonly GamePerson[];
  me: string | null;
  w: number;
  h: number;
  /** Of the letters. */
  size: number;
  /** How far each lies over the one before. */
  overlap?: number;
};

/** Several people in a row. Whoever shows it names them. */
export function Faces({ people, me, overlap = 0, ...hex }: Props) {
  return (
    <View style={{ flexDirection: 'row' }}>
      {people.map((person, index) => (
        <View key={person.userId} style={{ marginLeft: index ? -overlap : 0 }}>
          <PlayerHex {...person} me={me} {...hex} />
        </View>
      ))}
    </View>
  );
}
