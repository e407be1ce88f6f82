/*
 * Shows how a game came out: who answered most alike, who stood on the smaller side and who
 * changed sides. The picks and the people go through resultsOf, and rowsOf turns whatever it finds
 * into rows with finished text, which the page then draws alike. A game that was broken off keeps
 * these rows, but its own heading replaces the usual one.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { cardLook } from '@/games/party/page/cards';
import { EndFoot } from '@/games/party/page/EndFoot';
import { EndHead, UntilRead } from '@/games/party/page/EndHead';
import { Faces } from '@/games/party/page/Faces';
import { PartyPage } from '@/games/party/page/PartyPage';
import { labelled } from '@/games/party/rounds/people';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { brokenOff } from '@/games/sessions/model/gameLines';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { type RatherPick, resultsOf, WR_ROUNDS } from './wrRules';

/**
 * The button props that the component doesn't name itself are passed on to EndFoot as a group, so
 * one added here reaches the foot without further work.
 */
type Props = Pick<
  ControllerProps['rather'],
  'game' | 'me' | 'nameOf' | 'onBack' | 'onAgain' | 'againLabel' | 'busy' | 'error'
> & { people: readonly GamePerson[]; picks: readonly RatherPick[]; isRead: boolean };

/**
 * Here people holds user ids, and names are looked up on drawing. The title is also the React key,
 * so no two rows may share one.
 */
type Row = { people: string[]; title: string; line: string; figure?: string };

export function WrResults({ game, people, picks, isRead, me, nameOf, onBack, ...end }: Props) {
  const t = useTrivia();
  // Spread last into EndHead, so its fields win over the usual kicker and title. When the game
  // wasn't broken off, it adds nothing.
  const broken = brokenOff(game, me, nameOf);
  const players = people.map(({ userId }) => userId);
  const leavers = broken ? picks.map(({ userId }) => userId) : []; // they have played until then
  // The set keeps each person once, with those still in the game first. Players a and b with picks
  // by a, b and c give a, b, c, however many rounds c played. If no round was tallied, the heading
  // falls back to WR_ROUNDS.
  const tally = resultsOf([...new Set([...players, ...leavers])], picks);
  const rows = rowsOf(tally, me, labelled(me, nameOf));
  return (
    <PartyPage foot={<EndFoot {...end} backLabel="Done" onBack={onBack} />}>
      <EndHead
        kicker={`${tally.rounds || WR_ROUNDS} questions · ${people.length} players`}
        title="Who thinks alike"
        {...broken}
      />
      <UntilRead isRead={isRead}>
        <View style={styles.rows}>
          {rows.map(({ people: ids, title, line, figure }, index) => (
            <Enter key={title} index={index} style={[styles.row, cardLook(t)]}>
              <Faces
                people={ids.map((userId) => ({ userId, name: nameOf(userId) }))}
                me={me}
                w={40}
                h={45}
                size={15}
                overlap={10}
              />
              <View style={styles.words}>
                <GText size={16} lh={21} weight="600">
                  {title}
                </GText>
                <GText size={13} color={t.w(0.65)}>
                  {line}
                </GText>
              </View>
              {figure !== undefined && (
                <GText size={24} weight="700" tabular maxFontSizeMultiplier={1.2} style={styles.figure}>
                  {figure}
                </GText>
              )}
            </Enter>
          ))}
        </View>
      </UntilRead>
    </PartyPage>
  );
}

/**
 * Each of the three findings may be missing and then simply has no row, so the list can be empty.
 * The order here is the order on the page.
 */
function rowsOf(
  { alike, contrarian, flipper }: ReturnType<typeof resultsOf>,
  me: string | null,
  label: (userId: string) => string,
): Row[] {
  const rows: Row[] = [];
  if (alike) {
    // The figure is rounded to a whole percent: 7 of 9 is 77.8 and reads 78%. It needs at least
    // one shared question, since it divides by that count.
    const { a, b, same, of } = alike;
    // Puts the user first when they are in the pair: with b as the user, the faces and the title
    // both start with b.
    const pair = b === me ? [b, a] : [a, b];
    rows.push({
      people: pair,
      title: pair.map(label).join(' & '),
      line: `Same answer ${same} of ${of}`,
      figure: `${Math.round((100 * same) / of)}%`,
    });
  }
  if (contrarian) {
    const { userId, times } = contrarian;
    rows.push({
      people: [userId],
      title: `${label(userId)} · The Contrarian`,
      line: `On the smaller side ${times} times`,
    });
  }
  // A single switch gets its own wording, so the line never says "1 times".
  if (flipper) {
    const { userId, times } = flipper;
    rows.push({
      people: [userId],
      title: `${label(userId)} · Flip-flopper`,
      line: times === 1 ? 'Switched sides once' : `Switched sides ${times} times`,
    });
  }
  return rows;
}

/**
 * The automatic margin holds the figure at the right edge, also when it has wrapped onto a line of
 * its own.
 */
const styles = StyleSheet.create({
  rows: { gap: 10 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 14, padding: 14, borderRadius: 22 },
  words: { flex: 1, minWidth: 112, gap: 2 }, // on a small phone the figure goes below
  figure: { marginLeft: 'auto' },
});
