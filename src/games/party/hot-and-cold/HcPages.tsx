/*
 * Lays out the hot and cold pages around the hunt itself: the question for consent, the page for
 * those who only watch, and the result. They hold no state of the game: words, people and handlers
 * come in as props, and each tap goes straight back to the caller. The first two share the heading
 * from HcHead, while the result has its own head and a glow behind it.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { Glass } from '@/games/kit/trivia/Glass';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { SecondaryPill, StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { EndFoot } from '@/games/party/page/EndFoot';
import { EndHead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { HcHead, hidingLine } from './HcHead';
import { HeatGlow } from './Heat';

type ConsentProps = { /** "You" for the user. */ hider: string; body: string; onYes: () => void; onNo: () => void };

/** Asks whether the phone may send its place to this game. */
export function HcConsent({ hider, body, onYes, onNo }: ConsentProps) {
  // Both answers stay in the foot. Neither is remembered here, so the caller has to take this page
  // away.
  const foot = (
    <>
      <StartPill label="Share my location for this game" onPress={onYes} />
      <SecondaryPill label="Not now" onPress={onNo} />
    </>
  );
  // Going back counts as "Not now", so the page can't be left without an answer reaching the
  // caller.
  return (
    <PartyPage top={<TopRow onBack={onNo} where="" />} foot={foot}>
      <HcHead>{hidingLine(hider)}</HcHead>
      <Glass style={styles.body}>
        <GText size={15} lh={22}>
          {body}
        </GText>
      </Glass>
    </PartyPage>
  );
}

type WatchProps = { hider: string | null; line: string; onBack: () => void };

/** For those who don't seek, or no longer. */
export function HcWatch({ hider, line, onBack }: WatchProps) {
  // With a null hider this would read "null is", but the heading below checks for null first and
  // then uses the general line.
  const hiding = hider === 'You' ? 'You are' : `${hider} is`;
  return (
    <PartyPage top={<TopRow onBack={onBack} where="" />}>
      <HcHead>{hider === null ? hidingLine(undefined) : `${hiding} hiding. Everyone else follows the heat.`}</HcHead>
      <GText size={15} lh={22} style={styles.line}>
        {line}
      </GText>
    </PartyPage>
  );
}

type ResultProps = {
  /**
   * Null when nobody won; the hexagon above the title is then left out.
   */
  winner: GamePerson | null;
  me: string | null;
  kicker: string;
  title: string;
  sub: string;
  /**
   * Already in order of place, since each number is just the index plus one: two equal values
   * still get 1 and 2. A person may appear only once, as the user id is the row's key.
   */
  rows: readonly { person: GamePerson; value: string; muted: boolean }[];
  againLabel: string;
  onAgain?: () => void;
  onDone: () => void;
  busy: boolean;
  error: string | null;
};

/**
 * What isn't named here (againLabel, onAgain, busy and error) is gathered in `again` and passed
 * whole to the foot. A new prop that isn't taken out by name ends up there too.
 */
export function HcResult({ winner, me, kicker, title, sub, rows, onDone, ...again }: ResultProps) {
  const { w } = useTrivia();
  const lines = useRoomyLine();
  return (
    <PartyPage behind={<HeatGlow tone="warm" />} foot={<EndFoot {...again} backLabel="Done" onBack={onDone} />}>
      <Enter style={styles.head}>
        {winner && <PlayerHex {...winner} me={me} w={84} h={95} size={30} />}
        <View>
          <EndHead kicker={kicker} title={title} center />
          <GText size={15} lh={21} center color={w(0.75)}>
            {sub}
          </GText>
        </View>
      </Enter>
      {rows.length > 0 && (
        <Glass>
          {rows.map(({ person, value, muted }, index) => (
            <View
              key={person.userId}
              accessible
              accessibilityLabel={`${index + 1}. ${person.name}, ${value}`}
              role="img"
              style={[styles.row, index > 0 && { borderTopWidth: 1, borderColor: w(0.1) }]}
            >
              <GText size={14} tabular color={w(0.6)}>
                {index + 1}
              </GText>
              <PlayerHex {...person} me={me} w={30} h={34} size={12} />
              <GText size={15} numberOfLines={lines} style={styles.name}>
                {person.name}
              </GText>
              <GText size={15} tabular color={w(muted ? 0.6 : 0.95)}>
                {value}
              </GText>
            </View>
          ))}
        </Glass>
      )}
    </PartyPage>
  );
}

/**
 * In a row the name takes the room that is left, and minWidth 0 lets a long one shrink instead of
 * pushing the value out.
 */
const styles = StyleSheet.create({
  body: { marginTop: 22, padding: 18 },
  line: { marginTop: 22 },
  head: { alignItems: 'center', gap: 16, marginTop: 24, marginBottom: 24 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 12, paddingHorizontal: 16 },
  name: { flex: 1, minWidth: 0 },
});
