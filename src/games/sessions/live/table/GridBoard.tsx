/*
 * Draws the board of tic-tac-toe and Connect Four, and sends the moves made on it. `GridBoard`
 * decides whether there is a board at all; `Grid` then measures it and ties it to the game. Marks
 * on the board count from 1 while seats count from 0, so both directions shift by one: seat 1
 * plays mark 2, and mark 2 is named after `players[1]`.
 */
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '@/design/tokens/sizes';
import { boardSize } from '@/games/kit/board/boardSize';
import { GameBoard } from '@/games/kit/board/GameBoard';
import { gridOf, type LineKind } from '@/games/kit/board/lineRules';
import { GAME_HEAD } from '@/games/kit/frame/GameFrame';
import { GM_VOICE_STRIP_H } from '@/games/kit/gm/GMVoiceStrip';
import { playCircleMove } from '../../data/circleGames';
import { seatOf } from '../../model/circleGame';
import type { Play } from '../play';

/** As large as the screen allows beside what else stands there. */
export function useGridFit(kind: LineKind, around: number, hasStrip: boolean) {
  const window = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // The voice strip takes height only while it shows, so the board may change size when it comes
  // or goes.
  const reserved = top + bottom + GAME_HEAD + around + (hasStrip ? GM_VOICE_STRIP_H : 0);
  return boardSize({ window, ...gridOf(kind), gutter: space.gutter, reserved });
}

export function GridBoard({ play }: { play: Play }) {
  const { kind, status } = play.game;
  // Also narrows `kind` to the two that `Grid` accepts. The measuring hooks sit in `Grid`, because
  // hooks may not follow an early return.
  if (status === 'open' || (kind !== 'tictactoe' && kind !== 'connect4')) return null;
  return <Grid kind={kind} play={play} />;
}

function Grid({ kind, play }: { kind: LineKind; play: Play }) {
  // `busy` ends the user's turn on the board while a move is on its way.
  const { game, me, busy, act, nameOf, hasStrip } = play;
  const fit = useGridFit(kind, 250, hasStrip);
  return (
    <GameBoard
      kind={kind}
      board={game.board}
      fit={fit}
      myMark={seatOf(game, me) + 1}
      myTurn={game.status === 'active' && me !== null && game.turn === me && !busy}
      onMove={(move) => act('move', () => playCircleMove(game.id, move), "That move didn't count.")}
      nameOf={(mark) => nameOf(game.players[mark - 1] ?? null)}
    />
  );
}
