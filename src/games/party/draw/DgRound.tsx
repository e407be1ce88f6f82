/*
 * Shows the outcome of a round as a heading, a line below it and a table of people, with a foot
 * that the caller supplies. It neither sorts nor adds up: places come from the order of the rows,
 * and totals and gains are printed as given. The same layout serves a round's end, a finished game
 * and one that was broken off, depending on the props.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { cardLook } from '@/games/party/page/cards';
import { EndHead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Props = {
  /**
   * Left out when `broken` is given.
   */
  top: string;
  /** In place of the word, when the game was broken off. */
  broken?: { kicker: string; title: string };
  /** Null before it is read. */
  word: string | null;
  sub: string;
  /** Most points first. */
  rows: readonly { person: GamePerson; delta: number; total: number }[];
  /**
   * Null for someone without an id, in which case no row reads "You".
   */
  me: string | null;
  foot: ReactNode;
};

/** What a round has brought, and the game at its end. */
export function DgRound({ top, broken, word, sub, rows, me, foot }: Props) {
  const t = useTrivia();
  // `broken` is spread after the kicker and title, so it replaces both. Without it, a null word
  // shows as "…". The card's look is applied only when there are rows, so an empty table leaves no
  // empty box.
  return (
    <PartyPage foot={foot}>
      {!broken && (
        <GText size={13} tabular color={t.w(0.7)} style={styles.top}>
          {top}
        </GText>
      )}
      <EndHead kicker="It was" title={word ?? '…'} {...broken} />
      <GText size={15} lh={21} color={t.w(0.7)} style={styles.sub}>
        {sub}
      </GText>
      <View style={rows.length > 0 && [styles.card, cardLook(t)]}>
        {rows.map(({ person, delta, total }, index) => {
          // The row is one accessible element with a full sentence as its label, since "1", "+84"
          // and "420" mean little when read apart.
          const isMine = person.userId === me;
          const name = isMine ? 'You' : person.name;
          return (
            <View
              key={person.userId}
              accessible
              role="group"
              accessibilityLabel={`${index + 1}, ${name}, ${total} points, plus ${delta} this round`}
              style={[styles.row, isMine && { backgroundColor: t.soft }]}
            >
              <GText size={14} weight="700" tabular color={t.w(0.6)} style={styles.place}>
                {index + 1}
              </GText>
              <GText size={15} lh={20} weight="600" style={styles.name}>
                {name}
              </GText>
              <GText size={14} tabular color={delta > 0 ? t.rightT : t.w(0.6)}>
                +{delta}
              </GText>
              <GText size={16} weight="700" tabular style={styles.total}>
                {total}
              </GText>
            </View>
          );
        })}
      </View>
    </PartyPage>
  );
}

const styles = StyleSheet.create({
  top: { marginBottom: 14 },
  sub: { marginTop: -8 },
  card: { marginTop: 18, padding: 6, borderRadius: 22 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44, paddingHorizontal: 12, borderRadius: 16 },
  place: { minWidth: 18 },
  name: { flex: 1, minWidth: 0 },
  total: { minWidth: 40, textAlign: 'right' },
});
