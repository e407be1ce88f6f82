import {
  type CircleGame,
  type CoupleGame,
  GAME_CARD_NAME,
  type GameKind,
  type GameScope,
  type GameStatus,
} from './game';

/** What a card and a turn strip need of a live game. */
export type GameSnapshot = {
  status: GameStatus;
  /** User ids by seat; null is an empty one. */
  players: readonly (string | null)[];
  seats: number;
  turn: string | null;
  /** Several when they tie. */
  winners: readonly string[];
  /** Whose move it is; several can be due at once. */
  due: readonly string[];
  /** When it begins by itself, in milliseconds. Circle games only. */
  startsAt?: number | null;
};

/** A snapshot while there is one: null until it is read, "gone" when the game no longer exists. */
export type HeldSnapshot = GameSnapshot | null | 'gone';

export function coupleSnapshot(game: Pick<CoupleGame, 'status' | 'players' | 'turn' | 'winner'>): GameSnapshot {
  const { status, players, turn, winner } = game;
  return {
    status,
    players,
    seats: 2,
    turn,
    winners: players.filter((player, at): player is string => !!player && at + 1 === winner),
    due: status === 'active' && turn ? [turn] : [],
  };
}

type DueFields = 'kind' | 'status' | 'players' | 'turn' | 'round' | 'progress' | 'board';

export function circleSnapshot(game: Pick<CircleGame, DueFields | 'seats' | 'winners' | 'startsAt'>): GameSnapshot {
  const { status, players, seats, turn, winners, startsAt } = game;
  return {
    status,
    players,
    seats,
    turn,
    winners,
    due: dueIn(game),
    startsAt: startsAt ?? null,
  };
}

/** Kinds played by turns. */
const TAKING_TURNS: readonly GameKind[] = ['tictactoe', 'connect4', 'ayo', 'truthdare', 'bottle', 'story', 'blockade'];
/** Kinds in which everybody answers every round. */
const IN_ROUNDS: readonly GameKind[] = ['trivia', 'mostlikely', 'thisorthat', 'rather'];

function dueIn({ kind, status, players, turn, round, progress, board }: Pick<CircleGame, DueFields>): string[] {
  if (status !== 'active') return [];
  const [stage = 0, inPlay = 0] = board;
  const now = round ?? 0;
  /** The players whose seat and progress pass. */
  const those = (pass: (seat: number, done: number) => boolean, unknown = 0) =>
    players.filter((player, at): player is string => !!player && pass(at + 1, progress[at] ?? unknown));

  if (kind === 'truths') {
    if (progress.length === 0 || board.length === 0 || stage === 2) return [];
    return stage === 0 ? those((_, done) => done < 1) : those((seat, done) => seat !== inPlay && done <= now + 1);
  }
  if (kind === 'draw') {
    if (board.length === 0 || stage === 2) return [];
    return those((seat, done) => seat === inPlay || (stage === 1 && done < now));
  }
  if (kind === 'hotcold') {
    return progress.length === 0 ? [] : those((_, done) => done === 0 || done === 1 || done === 4, -1);
  }
  if (TAKING_TURNS.includes(kind)) return turn ? [turn] : [];
  if (progress.length === 0) return [];
  if (IN_ROUNDS.includes(kind)) return those((_, done) => done <= now);
  return kind === 'dice' ? those((_, done) => done < 1) : [];
}

export const isMyTurn = (snapshot: HeldSnapshot, me: string | null): boolean =>
  me !== null && snapshot !== null && snapshot !== 'gone' && snapshot.status === 'active' && snapshot.due.includes(me);

export type TurnLine = { gameId: string; scope: GameScope; label: string };

/** "Your turn" lines, one for each game that waits for the user, in the order given. */
export function turnLines(
  scope: GameScope,
  games: readonly { id: string; kind: GameKind; snapshot: HeldSnapshot }[],
  me: string | null,
  max = 3,
): TurnLine[] {
  const lines = new Map<string, TurnLine>();
  for (const { id, kind, snapshot } of games) {
    if (lines.size >= max) break;
    if (isMyTurn(snapshot, me)) lines.set(id, { gameId: id, scope, label: `Your turn: ${GAME_CARD_NAME[kind]}` });
  }
  return [...lines.values()];
}
