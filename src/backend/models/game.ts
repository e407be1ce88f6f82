/** What a game is called wherever it is named. */
export const GAME_CARD_NAME = {
  tictactoe: 'Tic-tac-toe',
  connect4: 'Connect four',
  trivia: 'Trivia',
  dice: 'Dice',
  truthdare: 'Truth or dare',
  bottle: 'Spin the bottle',
  ayo: 'Ayo',
  mostlikely: 'Most Likely To',
  thisorthat: 'This or That',
  rather: 'Would You Rather',
  truths: 'Two Truths and a Lie',
  story: 'Story Chain',
  draw: 'Draw and Guess',
  blockade: 'Blockade',
  hotcold: 'Hot and Cold',
} as const;

export type GameKind = keyof typeof GAME_CARD_NAME;
/** Whose game it is: a couple's or a circle's. */
export type GameScope = 'couple' | 'circle';
export type GameStatus = 'open' | 'active' | 'won' | 'draw' | 'abandoned';

/** A board game of a couple. Times are in milliseconds. */
export type CoupleGame = {
  id: string;
  kind: Extract<GameKind, 'tictactoe' | 'connect4'>;
  /** User ids by seat. The first started the game. */
  players: readonly [string | null, string | null];
  /** The cells row by row: 0 for an empty one, else the seat, 1 or 2. */
  board: readonly number[];
  turn: string | null;
  /** The seat that won. */
  winner: number | null;
  moves: number;
  status: GameStatus;
  endedBy: string | null;
  updatedAt: number;
  createdAt: number | null;
};

/** A game of a circle, or one of a couple's other games. Seats count from 1, lists by seat from 0; times are in milliseconds. */
export type CircleGame = {
  id: string;
  circleId: string;
  kind: GameKind;
  /** The questions of a trivia game. */
  pack: string | null;
  seats: number;
  players: readonly (string | null)[];
  status: GameStatus;
  /** The state of play; each kind reads it in its own way, as it does `progress`. */
  board: readonly number[];
  turn: string | null;
  round: number;
  roundAt: number | null;
  scores: readonly number[];
  progress: readonly number[];
  winners: readonly string[];
  moves: number;
  endedBy: string | null;
  timed: boolean;
  deadline: number | null;
  /** "time" when `endedBy` ran out of it; anything else means that they left. */
  forfeit: string | null;
  /** When a lobby begins to play by itself. */
  startsAt: number | null;
  createdAt: number;
  updatedAt: number;
};
