/*
 * Draws a game between two: a header with both sides and their figures, and a line with what to do
 * or whom to wait for. hasVersus tells whether there is such a pair, and Standing asks it too, so
 * as not to repeat the status. For ayo the figures are seeds read from the board; for other kinds
 * they are wins in the room, left out until those are there.
 */
import { View } from 'react-native';
import type { CircleGame } from '@/backend/models/game';
import { storeOf } from '@/games/board/ayo/ayo';
import { useInSight } from '@/games/kit/frame/inSight';
import { GMLine } from '@/games/kit/gm/gmTexts';
import { isLive, seated, seatOf } from '../../model/circleGame';
import { isTwoPlayer } from '../../model/gameKinds';
import { seatState, statusLine } from '../../model/gameLines';
import { ScoreHeader } from '../../voice/ScoreHeader';
import { useRoomWins } from '../../voice/useRoomWins';
import type { Play } from '../play';

/** Whether two play against one another, and both are there. */
export const hasVersus = (game: CircleGame): boolean =>
  isTwoPlayer(game.kind) && game.status !== 'open' && seated(game).length === 2;

/** The two, how each stands, and their score: the user on the left. */
export function Versus({ play }: { play: Play }) {
  const { game, me, nameOf, plainName } = play;
  const { kind, board, status, turn } = game;
  // The last argument turns from 0 to 1 as the game stops being live, which is when a win may have
  // been added.
  const wins = useRoomWins(game.circleId, kind === 'ayo' ? null : kind, isLive(game) ? 0 : 1);
  const [first = '', second = ''] = seated(game);
  // Only a user in second place causes a swap; a watcher sees the two in seat order.
  const sides = second === me ? [second, first] : [first, second];

  const sideOf = (userId = '') => ({
    userId,
    name: nameOf(userId),
    letterOf: plainName(userId),
    state: seatState(game, userId, me),
    active: status !== 'active' || turn === userId,
  });
  // Seats count from 0 and stores from 1, so seat 1 reads store 2.
  const figureOf = (userId = '') =>
    kind === 'ayo' ? storeOf(board, seatOf(game, userId) + 1) : (wins?.get(userId)?.wins ?? 0);
  return (
    <ScoreHeader
      me={me}
      left={sideOf(sides[0])}
      right={sideOf(sides[1])}
      figure={kind === 'ayo' || wins ? [figureOf(sides[0]), figureOf(sides[1])] : null}
      figureLabel={kind === 'ayo' ? 'seeds' : 'wins here'}
    />
  );
}

const HOW_TO: { [Kind in CircleGame['kind']]?: string } = {
  connect4: 'Tap a column to drop your piece.',
  tictactoe: 'Tap a square.',
  ayo: 'Your column is on the right. Tap a pit to sow.',
};

/** What the user can do, or whom they wait for. */
export function TurnLine({ play: { game, me, nameOf } }: { play: Play }) {
  const isOver = game.status !== 'active';
  const view = useInSight(isOver ? game.status : null); // the buttons that come with the end would hide it
  // Both me and turn can be null; without the null check, nobody's turn would pass for the user's
  // own.
  const isMine = !isOver && me !== null && game.turn === me;
  return (
    <View ref={view}>
      <GMLine>{isMine ? HOW_TO[game.kind] : statusLine(game, me, nameOf)}</GMLine>
    </View>
  );
}
