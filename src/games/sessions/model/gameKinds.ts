import type { GameKind } from '@/backend/models/game';

export { GAME_CARD_NAME as GAME_NAME } from '@/backend/models/game';

/** All kinds, in the order in which they are offered. */
export const KINDS: readonly GameKind[] = [
  'tictactoe',
  'connect4',
  'ayo',
  'blockade',
  'trivia',
  'mostlikely',
  'thisorthat',
  'rather',
  'truths',
  'story',
  'draw',
  'hotcold',
  'dice',
  'truthdare',
  'bottle',
];

/** How long a move may take when a game is timed; 0 where moves have no clock. */
export const MOVE_SECONDS: Readonly<Record<GameKind, number>> = {
  tictactoe: 30,
  connect4: 30,
  ayo: 30,
  blockade: 30,
  trivia: 20,
  mostlikely: 0,
  thisorthat: 0,
  rather: 0,
  truths: 0,
  story: 0,
  draw: 0,
  hotcold: 600,
  dice: 30,
  truthdare: 0,
  bottle: 0,
};

/** The kinds whose results count, in the order in which a scoreboard offers them. */
export const SCORED: readonly GameKind[] = [
  'tictactoe',
  'connect4',
  'ayo',
  'blockade',
  'hotcold',
  'trivia',
  'dice',
  'mostlikely',
];

/** What a couple plays as a game of two, besides its board games. */
export const COUPLE_TABLE: readonly GameKind[] = ['ayo', 'truthdare', 'thisorthat', 'rather', 'hotcold'];

/** How many questions a trivia game has. */
export const QUESTIONS = 10;

/** Played by turns between two. */
export const isTwoPlayer = (kind: GameKind): boolean => kind === 'tictactoe' || kind === 'connect4' || kind === 'ayo';

/** The turn passes round a table that has no end. */
export const rotates = (kind: GameKind): boolean => kind === 'truthdare' || kind === 'bottle';

export const minPlayers = (kind: GameKind): 2 | 3 =>
  kind === 'bottle' || kind === 'mostlikely' || kind === 'truths' ? 3 : 2;

const TIMED: readonly GameKind[] = ['tictactoe', 'connect4', 'ayo', 'blockade', 'trivia', 'dice'];

export const canBeTimed = (kind: GameKind): boolean => TIMED.includes(kind);

/** What a kind has room for before there is a game; a game has seats of its own. */
export function seatsOf(kind: GameKind): number {
  if (isTwoPlayer(kind)) return 2;
  return kind === 'hotcold' ? 6 : 8;
}
