/*
 * Lays out people as a wrapping grid of hexagons with names, under a head with an optional note
 * and above an optional footnote. The text size sets how wide a share of the row a person gets,
 * and comparing `userId` with `me` decides both the caption and the colour of the ring. The card
 * keeps no state and no order of its own: it draws `people` as they come, and an empty list leaves
 * just the head and the footnote.
 */
import { StyleSheet, View } from 'react-native';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '../look/GText';
import { useTrivia } from '../look/gameLook';
import { useLargeText } from '../look/useLargeText';
import { Glass } from './Glass';
import { PlayerHex } from './PlayerHex';

type Props = {
  head: string;
  note?: string;
  people: readonly GamePerson[];
  me: string | null;
  footnote?: string;
};

/** Who is in. */
export function RosterCard({ head, note, people, me, footnote }: Props) {
  const { acc, w } = useTrivia();
  const lines = useRoomyLine();
  // Six in a row get 100 / 6, about 16.7% of the width each; with large text four get 25% each,
  // which leaves longer lines for the names.
  const inRow = useLargeText() ? 4 : 6;
  return (
    <Glass style={styles.card}>
      <View style={styles.head}>
        <GText size={13} weight="600">
          {head}
        </GText>
        {note ? (
          <GText size={12.5} color={w(0.6)}>
            {note}
          </GText>
        ) : null}
      </View>
      <View style={styles.people}>
        {people.map(({ userId, name }) => {
          // Only the caption and the spoken label say "You": the hexagon still gets the real
          // `name`. With `me` null no id matches, and everybody goes by name.
          const shown = userId === me ? 'You' : name;
          return (
            <View
              key={userId}
              accessible
              accessibilityRole="image"
              accessibilityLabel={shown}
              style={[styles.person, { width: `${100 / inRow}%` }]}
            >
              <PlayerHex
                userId={userId}
                name={name}
                me={me}
                w={36}
                h={41}
                inner={{ w: 30, h: 34 }}
                ring={userId === me ? acc : w(0.25)}
                size={13}
              />
              <GText size={10.5} lh={13} center color={w(0.8)} numberOfLines={lines} style={styles.name}>
                {shown}
              </GText>
            </View>
          );
        })}
      </View>
      {footnote ? (
        <GText size={12} color={w(0.6)} style={styles.footnote}>
          {footnote}
        </GText>
      ) : null}
    </Glass>
  );
}

const styles = StyleSheet.create({
  card: { padding: 16 },
  head: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8, marginBottom: 12 },
  people: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  person: { alignItems: 'center', gap: 5, paddingHorizontal: 2 },
  name: { maxWidth: '100%' },
  footnote: { marginTop: 14 },
});
