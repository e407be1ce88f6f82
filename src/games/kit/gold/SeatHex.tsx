import { View } from 'react-native';
import { toneForProfileId } from '@/design/tokens/tones';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { PersonHex } from '@/ui/classic/PersonHex';

type Props = {
  /** Null on a free seat. */
  userId: string | null;
  name: string;
  me: string | null;
  size?: number;
};

/** Who sits there, with their photo when they have one. */
export function SeatHex({ userId, name, me, size = 28 }: Props) {
  return (
    <PersonHex
      userId={userId}
      letter={name}
      size={size}
      tone={userId ? toneForProfileId(userId) : 'neutral'}
      ring={userId !== null && userId === me}
    />
  );
}

type RowProps = {
  people: readonly GamePerson[];
  me: string | null;
  size?: number;
  /** How many show. */
  max?: number;
};

/** Some people, each a little over the one before. */
export function SeatHexes({ people, me, size = 22, max = 5 }: RowProps) {
  const overlap = -Math.round(size * 0.2);
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={{ flexDirection: 'row' }}>
      {people.slice(0, max).map((person, at) => (
        <View key={person.userId} style={{ marginLeft: at > 0 ? overlap : 0 }}>
          <SeatHex {...person} me={me} size={size} />
        </View>
      ))}
    </View>
  );
}
