/*
 * Turns a room's games into chips that open them. The scope picks one of two components, since
 * each calls its own hooks: a circle reads one list, a couple reads two and joins them. Both hand
 * their lines to Chips, with a function that gives each line its route.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import type { CircleGame, GameScope } from '@/backend/models/game';
import { gameRoute } from '@/backend/models/gameCard';
import { circleSnapshot, coupleSnapshot, type TurnLine, turnLines } from '@/backend/models/gameSnapshot';
import { space } from '@/design/tokens/sizes';
import { GameGrid } from '@/games/kit/glyphs/icons';
import { ActionChip } from '@/ui/classic/ActionChip';
import { useCircleGames, useCoupleGames } from './hub/useGames';

type Props = { roomId: string; scope: GameScope; me: string | null };

/** The room's games that wait for the user. */
export function TurnStrip({ roomId, scope, me }: Props) {
  // Without a user there is no turn to look for, so nothing is mounted and nothing is read.
  if (!me) return null;
  return scope === 'couple' ? (
    <OfCouple key={roomId} roomId={roomId} me={me} />
  ) : (
    <OfCircle key={roomId} roomId={roomId} me={me} />
  );
}

const MOST = 3;

/**
 * Games not yet read count as an empty list, so the strip stays hidden until there is an answer.
 */
const linesOf = (games: readonly CircleGame[] | undefined, me: string) =>
  turnLines('circle', games?.map((game) => ({ ...game, snapshot: circleSnapshot(game) })) ?? [], me);

function OfCircle({ roomId, me }: { roomId: string; me: string }) {
  const games = useCircleGames(roomId, 'turnStrip.read', 'steady');
  return <Chips lines={linesOf(games.answer, me)} roadOf={({ gameId }) => gameRoute('circle', gameId)} />;
}

function OfCouple({ roomId, me }: { roomId: string; me: string }) {
  const games = useCoupleGames(roomId, 'turnStrip.read', 'steady');
  const tables = useCircleGames(roomId, 'turnStrip.readTables', 'steady');
  const boards = games.answer?.map((game) => ({ ...game, snapshot: coupleSnapshot(game) })) ?? [];
  // Cut after joining, so couple games go first: two of them leave room for one from the other
  // list.
  const lines = [...turnLines('couple', boards, me), ...linesOf(tables.answer, me)].slice(0, MOST);
  return (
    <Chips
      lines={lines}
      roadOf={({ scope, gameId }) => (scope === 'couple' ? gameRoute(scope, gameId) : `/couples/play/${gameId}`)}
    />
  );
}

type ChipsProps = { lines: readonly TurnLine[]; roadOf: (line: TurnLine) => string };

/**
 * Returns nothing for an empty list, so the strip's padding takes no room.
 */
function Chips({ lines, roadOf }: ChipsProps) {
  if (lines.length === 0) return null;
  return (
    <View style={styles.strip}>
      {lines.map((line) => (
        <ActionChip
          key={line.gameId}
          icon={GameGrid}
          label={line.label}
          accessibilityLabel={`${line.label}. Opens the game.`}
          onPress={() => router.push(roadOf(line))}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: space[4],
    paddingHorizontal: space.gutter,
    paddingVertical: space[3],
  },
});
