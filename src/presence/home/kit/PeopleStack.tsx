/*
 * Draws a row of overlapping hexes, hidden from screen readers, so the names have to be spoken
 * elsewhere.
 */
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Hex } from '@/design/shapes/Hex';
import { PersonHex } from './PersonHex';

type Props = {
  me: { letter: string; uri: string | null };
  people: readonly { id: string; userId: string; name: string; tone: ToneKey }[];
};

/** The user and the first few of their people, one over the other. */
export function PeopleStack({ me, people }: Props) {
  // The user comes first, then at most three others in the order given. The id serves as the key
  // only.
  return (
    <View aria-hidden style={styles.row}>
      <Hex size={28} tone="you" letterSize={11} {...me} />
      {people.slice(0, 3).map(({ id, ...person }) => (
        <PersonHex key={id} size={28} {...person} style={styles.next} />
      ))}
    </View>
  );
}

/**
 * Each later hex moves 9 back over the one before.
 */
const styles = StyleSheet.create({ row: { flexDirection: 'row' }, next: { marginLeft: -9 } });
