import type { CircleGame } from '@/backend/models/game';
import { nextSeat } from '@/games/board/party-table/partyMaths';
import { seated } from '@/games/sessions/model/circleGame';

/** By number, counted from 1. */
export const SC_GENRES = ['Nollywood drama', 'Horror', 'Romance', 'Heist'] as const;
/** The most characters in a line. */
export const SC_MAX = 140;
/** How long a writer has. */
export const SC_TURN_MS = 10_800_000;
export const SC_MIN_LINES = 6;
const SC_MOST_LINES = 8;

/** Counted from 1. The text is null while the user may not read it. */
export type ScLine = { n: number; userId: string; body: string | null };

type Board = CircleGame['board'];
type Players = CircleGame['players'];

/** The board holds the genre, the number of lines, the turns that have passed, the writer's seat, and the nudge. */
export function genreOf(board: Board): number {
  const [genre = 1] = board;
  return [2, 3, 4].includes(genre) ? genre : 1;
}

export const genreName = (genre: number): string => SC_GENRES[genre - 1] ?? SC_GENRES[0];

export const totalOf = (board: Board, players: Players): number =>
  (board[1] ?? 0) > 0 ? (board[1] ?? 0) : Math.min(SC_MOST_LINES, Math.max(SC_MIN_LINES, seated({ players }).length));

/** Whether the writer has been asked for their line in this turn. */
export const nudged = (board: Board, round: number): boolean => board[4] === round + 1;

export type ScChainEntry =
  | { kind: 'wrote'; userId: string; n: number }
  | { kind: 'writing'; userId: string }
  | { kind: 'next'; userId: string; last: boolean };

export const inOrder = (lines: readonly ScLine[]): ScLine[] => [...lines].sort((a, b) => a.n - b.n);

/** Who wrote, who writes, and who comes after them, to the last line. */
export function chainOf(
  players: Players,
  board: Board,
  lines: readonly ScLine[],
  turn: string | null,
): readonly ScChainEntry[] {
  const chain: ScChainEntry[] = inOrder(lines).map(({ userId, n }) => ({ kind: 'wrote', userId, n }));
  if (turn === null) return chain;
  chain.push({ kind: 'writing', userId: turn });
  const total = totalOf(board, players);
  let seat = board[3] ?? players.indexOf(turn) + 1;
  while (chain.length < total) {
    seat = nextSeat(players, seat);
    const userId = players[seat - 1];
    if (!userId) break;
    chain.push({ kind: 'next', userId, last: chain.length === total - 1 });
  }
  return chain;
}

/** The story as the circle's chat gets it. */
export function storyPost(genre: number, lines: readonly ScLine[]): string {
  const texts = inOrder(lines).flatMap(({ body }) => body || []);
  return [`Story Chain · ${genreName(genre)}`, '', ...texts].join('\n');
}

/** How long the writer still has, in words. */
export function turnLine(passedMs: number): string {
  const minutes = Math.ceil((SC_TURN_MS - passedMs) / 60_000);
  if (SC_TURN_MS <= passedMs) return 'Passing on…';
  return minutes >= 60 ? `${Math.floor(minutes / 60)} h left` : `${minutes} min left`;
}

/** A row of the chain as it is shown. */
export type ScRow = { userId: string; state: 'done' | 'writing' | 'next' | 'last'; line: string; aside: string | null };

/** The chain in words. `clock` tells how long the writer still has. */
export function rowsOf(
  chain: readonly ScChainEntry[],
  me: string | null,
  nameOf: (userId: string) => string,
  clock: string | null,
): readonly ScRow[] {
  const seen = new Set<string>();
  return chain.map((entry) => {
    const { userId } = entry;
    const isMe = userId === me;
    const name = isMe ? 'You' : nameOf(userId);
    const row = (state: ScRow['state'], line: string, aside: string | null = null) => ({ userId, state, line, aside });
    if (entry.kind === 'writing') return row('writing', isMe ? 'Your turn' : `${name} is writing…`, clock);
    if (entry.kind === 'next') {
      if (entry.last) return row('last', isMe ? 'You end it' : `${name} ends it`);
      return row('next', name);
    }
    const isAgain = seen.has(userId);
    seen.add(userId);
    return row('done', entry.n === 1 ? `${name} started it` : isAgain ? `${name} again` : name);
  });
}
