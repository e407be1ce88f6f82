/*
 * Draws a card with one row for each request it is given, and reports the answer by the id of the
 * connection. It keeps no state: a row leaves when the list passed in no longer has it. An empty
 * list still draws the card and its heading, so whether to show it is up to whoever renders it.
 */
import { StyleSheet, View } from 'react-native';
import { MotionList, MotionRow } from '@/design/motion';
import { DText } from '@/design/type/DText';
import { EmphasisCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { CountBadge } from '@/ui/people/marks';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { PKicker } from '@/ui/people/texts';
import type { Connection } from '@/rooms/people/connection';
import type { Connecting } from './useConnecting';

/**
 * Takes only the two answers out of the larger set of actions, so a pair of plain functions is
 * enough to render it.
 */
type Props = { requests: readonly Connection[]; connecting: Pick<Connecting, 'accept' | 'decline'> };

/** Who asks the user to connect, to be answered in place. */
export function WantToConnect({ requests, connecting }: Props) {
  // The connection's id serves as the key and goes into both answers, while the user's id is only
  // for the face. The spoken labels carry the name, since several rows would otherwise have
  // buttons that sound alike.
  return (
    <EmphasisCard>
      <View style={styles.head}>
        <PKicker text style={styles.fill}>
          Want to connect
        </PKicker>
        <CountBadge count={requests.length} />
      </View>
      <MotionList>
        {requests.map(({ id, userId, name, tone }) => (
          <MotionRow key={id} style={styles.row}>
            <View style={styles.person}>
              <Face size={40} name={name} tone={tone} userId={userId} ringed />
              <DText s="row.title" numberOfLines={1} style={styles.name}>
                {name}
              </DText>
            </View>
            <View style={styles.answers}>
              <PPill
                kind="accent"
                size="md"
                label="Accept"
                accessibilityLabel={`Accept ${name}`}
                onPress={() => connecting.accept(id)}
              />
              <PPill
                size="md"
                label="Not now"
                accessibilityLabel={`Not now to ${name}`}
                onPress={() => connecting.decline(id)}
              />
            </View>
          </MotionRow>
        ))}
      </MotionList>
    </EmphasisCard>
  );
}

/**
 * The auto margin keeps the answers at the right edge, also when they have wrapped onto a line of
 * their own.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center' },
  fill: { flex: 1 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: pgap.row, paddingTop: pgap.row },
  person: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: pgap.row },
  name: { flexShrink: 1 }, // a long one has the row to itself, with the answers under it
  answers: { marginLeft: 'auto', flexDirection: 'row', flexWrap: 'wrap', gap: pgap.chips },
});
