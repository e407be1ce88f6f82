/*
 * Turns a circle game into the props of AyoBoard3D and sends a pressed pit back through act. The
 * board array goes on behind the twelve pits with the two stores and the mark of the last pit, so
 * each is cut out of it here. Legal pits are worked out on the device for the highlight, while
 * playCircleMove carries the move itself.
 */
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { serverNow } from '@/backend/client/serverClock';
import { GAME_HEAD } from '@/games/kit/frame/GameFrame';
import { AYO_MAP } from '@/games/kit/pieces/ayoMap';
import { playCircleMove } from '@/games/sessions/data/circleGames';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';
import { seatOf } from '@/games/sessions/model/circleGame';
import { ayoLegal, lastPit, storeOf } from './ayo';
import { AyoBoard3D } from './AyoBoard3D';

/** What the rest of the screen needs of its height. */
const AROUND = 250;
/**
 * Wins over the height that is left: where only 150 would fit, the board still asks for 200.
 */
const LEAST = 200;
/**
 * Picture height for each unit of board width. The free height divided by it gives the widest
 * board whose picture still fits.
 */
const RATIO = AYO_MAP.image.height / (AYO_MAP.board.right - AYO_MAP.board.left);
/** A move this long ago was missed, as by a phone in a pocket. */
const OLD_MS = 10_000;

export function AyoPanel({ game, me, busy, act, nameOf, width }: TablePanelProps) {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  // Stays below the hooks, which React needs in the same order on each render.
  if (game.status === 'open') return null;
  const { id, board, players, turn, status, updatedAt } = game;
  const fitting = (height - top - bottom - GAME_HEAD - AROUND) / RATIO;
  const seat = seatOf(game, me) + 1;
  const mySeat = seat === 1 || seat === 2 ? seat : 0;
  // Without the seat check, ayoLegal would take seat 0 for seat 2, as rowStart gives 6 for both.
  const canMove = status === 'active' && mySeat > 0 && turn === me && !busy;
  return (
    <AyoBoard3D
      pits={board.slice(0, 12)}
      stores={[storeOf(board, 1), storeOf(board, 2)]}
      width={Math.max(LEAST, Math.min(width, fitting))}
      fitWidth={width}
      mySeat={mySeat}
      lastPit={lastPit(board)}
      highlight={canMove ? ayoLegal(board, mySeat) : []}
      disabled={!canMove}
      onPitPress={(pit) => act('move', () => playCircleMove(id, pit), "That move didn't count.")}
      nameOf={(of) => nameOf(players[of - 1] ?? null)}
      isOld={() => serverNow() - updatedAt > OLD_MS}
    />
  );
}
