/*
 * Shows how a round's vote came out: the prompt, the winners with their count, a bar for each
 * entry in `bars`, and one open vote if there is one. It keeps no state and counts no votes
 * itself, so `top`, `bars` and `total` have to come from the same tally.
 */
import { StyleSheet, View } from 'react-native';
import { counted } from '@/counted';
import { Enter } from '@/design/motion/Enter';
import { FillBar } from '@/design/motion/FillBar';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { cardLook } from '@/games/party/page/cards';
import { NextLine, RevealHead } from '@/games/party/page/reveal';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Props = {
  line: string;
  /** Who got most votes. */
  top: readonly GamePerson[];
  me: string | null;
  /** Most votes first. */
  bars: readonly { person: GamePerson; votes: number }[];
  /**
   * All votes of the round, which the bars are measured against. With 3 of 5 votes a bar fills to
   * 0.6, so even the leader's is full only when it has them all. A total of 0 gives empty bars
   * instead of a division by zero.
   */
  total: number;
  /** One vote that everybody sees. */
  spotlight: { by: string; picked: string } | null;
  next: string;
};

export function MlReveal({ line, top, me, bars, total, spotlight, next }: Props) {
  const t = useTrivia();
  // Taken from the first bar, so the order of `bars` matters: this number stands in the winners'
  // line and decides which bars get the accent colour. Tied leaders all match it and are coloured
  // alike.
  const most = bars[0]?.votes ?? 0;
  const nameOf = ({ userId, name }: GamePerson) => (userId === me ? 'You' : name);
  // An empty `top` leaves out the winners' block, but the bars stay. In a tie of four, three
  // hexagons are drawn while the headline names all four, and "each" follows the count. A row is
  // one element to a screen reader, read as in "You, 3".
  return (
    <>
      <GText size={16} lh={22} center color={t.w(0.7)}>
        …{line}
      </GText>
      {top.length > 0 && (
        <Enter style={styles.winners}>
          <View style={styles.hexes}>
            {top.slice(0, 3).map((person) => (
              <PlayerHex key={person.userId} {...person} me={me} w={96} h={108} size={34} />
            ))}
          </View>
          <RevealHead center>{top.map(nameOf).join(' and ')}</RevealHead>
          <GText size={14} center color={t.w(0.7)}>
            {`${most} of ${counted(total, 'vote')}${top.length > 1 ? ' each' : ''}`}
          </GText>
        </Enter>
      )}
      <View style={styles.bars}>
        {bars.map(({ person, votes }, index) => (
          <View
            key={person.userId}
            accessible
            accessibilityRole="image"
            accessibilityLabel={`${nameOf(person)}, ${votes}`}
            style={styles.bar}
          >
            <GText size={13} numberOfLines={1} style={styles.name}>
              {nameOf(person)}
            </GText>
            <View style={[styles.track, { backgroundColor: t.w(0.1) }]}>
              <FillBar
                frac={total ? votes / total : 0}
                index={index}
                color={votes === most ? t.acc : t.w(0.35)}
                style={styles.fill}
              />
            </View>
            <GText size={13} weight="700" tabular>
              {votes}
            </GText>
          </View>
        ))}
      </View>
      {spotlight && (
        <View style={[styles.spotlight, cardLook(t)]}>
          <GText size={14} lh={20} center>
            {spotlight.by} voted for…{' '}
            <GText size={14} lh={20} weight="700">
              {spotlight.picked}
            </GText>
          </GText>
        </View>
      )}
      <NextLine>{next}</NextLine>
    </>
  );
}

/**
 * The fixed name width lets all tracks start at the same place, and the hidden overflow cuts the
 * fill to the track's round ends.
 */
const styles = StyleSheet.create({
  winners: { alignItems: 'center', gap: 6, marginTop: 18 },
  hexes: { flexDirection: 'row', justifyContent: 'center', gap: 10, marginBottom: 6 },
  bars: { gap: 10, marginTop: 22 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { width: 84 },
  track: { flex: 1, height: 8, borderRadius: 4, overflow: 'hidden' },
  fill: { borderRadius: 4 },
  spotlight: { marginTop: 18, paddingVertical: 12, paddingHorizontal: 16, borderRadius: 18 },
});
