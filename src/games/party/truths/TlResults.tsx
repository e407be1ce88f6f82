/*
 * Draws the page for a finished game. resultsOf turns the scores, lines and guesses into ranked
 * rows, the leaders and perhaps a true line that nobody believed, and the heading, table and note
 * all draw on that one result. The fooled counts come from the game's scores, so the heading can
 * stand before the lists are read. The spotted counts and the note need the lines and guesses,
 * which is why the table and note sit inside UntilRead.
 */
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { cardLook } from '@/games/party/page/cards';
import { EndFoot } from '@/games/party/page/EndFoot';
import { EndHead, UntilRead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import { labelled } from '@/games/party/rounds/people';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { brokenOff } from '@/games/sessions/model/gameLines';
import { resultsOf, type TruthGuess, type TruthLine } from './tlRules';

type Props = ControllerProps['truths'] & {
  lines: readonly TruthLine[];
  guesses: readonly TruthGuess[];
  isRead: boolean;
};

export function TlResults({ game, me, nameOf, lines, guesses, isRead, ...end }: Props) {
  const t = useTrivia();
  const youOr = labelled(me, nameOf);
  // `best` is set only when one player leads alone. On a tie it is null and `leaders` holds all
  // who share the top count; when the top count is 0, `leaders` is empty.
  const { rows, leaders, best, unbelieved } = resultsOf(game.players, game.scores, lines, guesses);
  const { onAgain, againLabel, busy, error, onBack } = end;
  // Spread after kicker and title on EndHead, so a field of the same name in it wins over theirs.
  // It also hides the portrait of the best liar.
  const broken = brokenOff(game, me, nameOf);
  // A game that broke off before anybody fooled or spotted would give a table of zeros, so the
  // table is left out then.
  const hasPlayed = rows.some(({ fooled, spotted }) => fooled + spotted > 0);
  const kicker = best ? 'Best liar' : leaders.length ? 'Best liars' : 'Nobody was fooled';
  // One leader with 4 reads "… · 4 fooled"; two with 2 each are joined by " & " and read "… · 2
  // each". Leaders share one count, so the first one's stands for all.
  const title = best
    ? `${youOr(best.userId)} · ${best.fooled} fooled`
    : leaders[0]
      ? `${leaders.map(({ userId }) => youOr(userId)).join(' & ')} · ${leaders[0].fooled} each`
      : 'All caught out';
  // Stays null without such a line, and is read only where the note is drawn.
  const whose = unbelieved && (unbelieved.userId === me ? 'yours' : `${nameOf(unbelieved.userId)}’s`);
  return (
    <PartyPage foot={<EndFoot {...{ onAgain, againLabel, busy, error, onBack }} backLabel="Done" />}>
      {best && !broken && (
        <View style={styles.best}>
          <PlayerHex userId={best.userId} name={nameOf(best.userId)} me={me} w={96} h={108} size={34} />
        </View>
      )}
      <EndHead kicker={kicker} title={title} {...broken} center />
      <UntilRead isRead={isRead}>
        {(!broken || hasPlayed) && (
          <View style={[styles.card, cardLook(t)]}>
            {rows.map(({ userId, fooled, spotted }, index) => (
              <View key={userId} style={styles.row}>
                <GText size={15} weight="700" tabular color={t.w(0.6)} style={styles.place}>
                  {index + 1}
                </GText>
                <View style={styles.said}>
                  <GText size={15} lh={20} weight="600" style={styles.name}>
                    {youOr(userId)}
                  </GText>
                  <GText size={13} color={t.w(0.65)}>
                    fooled {fooled} · spotted {spotted}
                  </GText>
                </View>
              </View>
            ))}
          </View>
        )}
        {unbelieved && (
          <View style={[styles.note, { backgroundColor: t.soft }]}>
            <GText size={15} lh={22}>
              Nobody believed this one of {whose}: “{unbelieved.body}” It’s true.
            </GText>
          </View>
        )}
      </UntilRead>
    </PartyPage>
  );
}

const styles = StyleSheet.create({
  best: { alignItems: 'center', marginTop: 8, marginBottom: 14 },
  card: { gap: 14, padding: 16, borderRadius: 22 },
  row: { flexDirection: 'row', alignItems: 'baseline', gap: 10 },
  said: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 10 },
  place: { minWidth: 18 },
  name: { flexGrow: 1, flexShrink: 1 },
  note: { marginTop: 12, padding: 16, borderRadius: 20 },
});
