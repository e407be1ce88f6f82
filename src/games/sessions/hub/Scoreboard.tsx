/*
 * Shows a room's leaderboard and the steps for resetting it. Scoreboard holds the chosen filter
 * and gets rows, reset state and actions from useScores; Scores turns them into a table, a leader
 * line and the buttons that fit the state of the reset. The filter only narrows what is shown from
 * rows already read, while a change of tick makes useScores read again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { GameKind } from '@/backend/models/game';
import { Segmented } from '@/conversation/pages/Segmented';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { GlassCard } from '@/games/kit/gold/GlassCard';
import { SectionTitle } from '@/games/kit/gold/goldTexts';
import { SeatHex } from '@/games/kit/gold/SeatHex';
import { Button } from '@/ui/classic/Button';
import { SkeletonRow } from '@/ui/classic/Skeleton';
import { GAME_NAME } from '../model/gameKinds';
import {
  askedLine,
  leaderOf,
  resetButtons,
  resetLine,
  type ScoreTableEntry,
  scoreTable,
  sinceLine,
} from '../model/scoreboard';
import { useScores } from './useScores';

type Props = {
  roomId: string;
  /** What the table can be narrowed to. */
  kinds: readonly GameKind[];
  me: string | null;
  nameOf: (userId: string) => string;
  /** Any change of it reads the scores again. */
  tick?: number;
};

/** How everybody in a room has done, and the way to count anew, to which all of them agree. */
export function Scoreboard({ roomId, kinds, me, nameOf, tick = 0 }: Props) {
  // The hook stays up here, outside the filtered part, so switching kinds works on the same rows.
  const scores = useScores(roomId, me, tick);
  // The key 'all' stands beside the game kinds. With one kind or none the switch is hidden and the
  // filter stays at 'all'.
  const [filter, setFilter] = useState<GameKind | 'all'>('all');
  return (
    <View style={styles.board}>
      <SectionTitle label="Leaderboard" />
      {kinds.length > 1 && (
        <Segmented
          tight
          options={[{ key: 'all', label: 'All' }, ...kinds.map((key) => ({ key, label: GAME_NAME[key] }))]}
          value={filter}
          onChange={setFilter}
        />
      )}
      <Scores {...scores} filter={filter} me={me} nameOf={nameOf} />
    </View>
  );
}

/**
 * The props follow whatever useScores returns, because Scoreboard spreads its result straight in.
 */
type ScoresProps = ReturnType<typeof useScores> & Pick<Props, 'me' | 'nameOf'> & { filter: GameKind | 'all' };

function Scores({ rows, reset, busy, notice, error, run, filter, me, nameOf }: ScoresProps) {
  const { c } = useTheme();
  // Built once for two places: instead of the skeleton when there are no rows yet, or below the
  // table when there are.
  const failure = error && (
    <Line color={c.rust} live="assertive">
      {error}
    </Line>
  );
  // Null means not read yet; an empty list passes this check and leads to the text that no games
  // are finished.
  if (!rows) {
    return (
      failure || (
        <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading the scores">
          <SkeletonRow />
        </View>
      )
    );
  }
  const table = scoreTable(rows, filter);
  const leader = leaderOf(table, nameOf, me);
  // Used twice: it is shown under the table, and it decides whether an empty one says 'since the
  // reset' or 'yet'.
  const since = sinceLine(reset);
  // This looks at all the rows, not the filtered table, so narrowing to a kind without results
  // doesn't change which buttons are offered.
  const buttons = resetButtons(reset, rows.length > 0);
  // The three lines about the reset keep fixed places in their array even when some are empty, so
  // the index works as a key. The buttons are independent of each other and share busy, which
  // disables them all while one action runs.
  return (
    <>
      {leader && (
        <Text variant="display.1" accessibilityLiveRegion="polite">
          {leader}
        </Text>
      )}
      {table.length === 0 ? (
        <Text color={c['text.muted']}>{since ? 'No games finished since the reset.' : 'No games finished yet.'}</Text>
      ) : (
        <GlassCard style={styles.table}>
          {table.map((entry, at) => (
            <Entry
              key={entry.userId}
              entry={entry}
              me={me}
              name={nameOf(entry.userId)}
              last={at === table.length - 1}
            />
          ))}
        </GlassCard>
      )}
      {since && (
        <Text variant="meta" color={c['text.muted']}>
          {since}
        </Text>
      )}
      {[askedLine(reset, me, nameOf), resetLine(reset, me, nameOf), notice].map(
        (line, at) =>
          line && (
            <Line key={at} color={c['text.muted']}>
              {line}
            </Line>
          ),
      )}
      {failure}
      {buttons.ask && (
        <>
          <Button kind="secondary" label="Reset scores" disabled={busy} onPress={() => void run('ask')} />
          <Text variant="meta" color={c['text.muted']} style={styles.centred}>
            Everyone on the scoreboard has to agree. No game is deleted.
          </Text>
        </>
      )}
      {buttons.agree && <Button label="Agree to reset" disabled={busy} onPress={() => void run('agree')} />}
      {buttons.cancel && (
        <Button
          kind="tertiary"
          label="Keep the scores"
          disabled={busy}
          onPress={() => void run('cancel')}
          style={styles.wide}
        />
      )}
    </>
  );
}

/**
 * A polite line waits until the screen reader has finished; the failure asks for 'assertive',
 * which may interrupt.
 */
const Line = ({
  color,
  live = 'polite',
  children,
}: {
  color: string;
  live?: 'polite' | 'assertive';
  children: string;
}) => (
  <Text color={color} accessibilityLiveRegion={live}>
    {children}
  </Text>
);

type EntryProps = { entry: ScoreTableEntry; me: string | null; name: string; last: boolean };

/**
 * The row is read out as one item, such as '1. You: 3 won, 1 drawn, 0 lost', in place of its
 * separate texts. The rank comes from the entry and not from its position, so entries that share
 * rank 1 would all be gold.
 */
function Entry({ entry: { userId, rank, wins, draws, losses }, me, name, last }: EntryProps) {
  const { c } = useTheme();
  // Only the text becomes 'You'; SeatHex still gets the real name along with me.
  const shown = userId === me ? 'You' : name;
  // A hairline separates the rows, so the last one has none.
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={`${rank}. ${shown}: ${wins} won, ${draws} drawn, ${losses} lost`}
      style={[styles.entry, !last && { borderBottomWidth: control.hairline, borderColor: c.rule }]}
    >
      <Text variant="body" tabular color={c[rank === 1 ? 'gold.text' : 'text.muted']} style={styles.rank}>
        {rank}
      </Text>
      <SeatHex userId={userId} name={name} me={me} />
      <View style={styles.words}>
        <Text numberOfLines={2}>{shown}</Text>
        <Text variant="meta" color={c['text.muted']}>
          {draws} drawn, {losses} lost
        </Text>
      </View>
      <View style={styles.wins}>
        <Text variant="display.2" tabular>
          {wins}
        </Text>
        <Text variant="meta" color={c['text.muted']}>
          won
        </Text>
      </View>
    </View>
  );
}

/**
 * The least width for the rank keeps the names in line when the digits differ in width, and the
 * words take the space left between the seat and the wins.
 */
const styles = StyleSheet.create({
  board: { gap: space[6] },
  table: { overflow: 'hidden' },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    paddingVertical: space[6],
    paddingHorizontal: space[8],
  },
  rank: { minWidth: 20 },
  words: { flex: 1, minWidth: 0 },
  wins: { alignItems: 'center' },
  wide: { alignSelf: 'stretch' },
  centred: { textAlign: 'center' },
});
