import type { CircleGame } from '@/backend/models/game';
import { counted } from '@/counted';
import { joinNames } from '@/joinNames';

/** How long all write, how long the others guess about one of them, and how long the lie shows. */
export const TL_WRITE_MS = 80_000;
export const TL_GUESS_MS = 20_000;
export const TL_REVEAL_MS = 6_000;
/** The most characters in a line. */
export const TL_MAX = 120;

export type TlNumber = 1 | 2 | 3;
export const TL_NUMBERS: readonly TlNumber[] = [1, 2, 3];

/** `lie` is null while the user may not know it. */
export type TruthLine = { userId: string; n: TlNumber; body: string; lie: boolean | null };
export type TruthGuess = { subject: string; userId: string; pick: TlNumber };

type Board = CircleGame['board'];
type Players = CircleGame['players'];
type Lines = readonly TruthLine[];
type Guesses = readonly TruthGuess[];

/** 0 while all write, 1 while the others guess, 2 while the lie shows. */
export const stageOf = ([stage]: Board): 0 | 1 | 2 => (stage === 1 || stage === 2 ? stage : 0);

/** Whose lines are guessed about. The board names their seat, from 1. */
export const writerOf = (players: Players, board: Board): string | null => players[(board[1] ?? 0) - 1] ?? null;

export const linesOf = (lines: Lines, userId: string | null): TruthLine[] =>
  lines.filter((line) => line.userId === userId).sort((a, b) => a.n - b.n);

/** How it went for a writer: who picked which line, and whom the lie fooled. */
export function turnOf(lines: Lines, guesses: Guesses, writer: string | null) {
  const lie = linesOf(lines, writer).find((line) => line.lie)?.n ?? null;
  const about = guesses.filter(({ subject }) => subject === writer);
  const of = (n: TlNumber) => about.filter(({ pick }) => pick === n).map(({ userId }) => userId);
  const picks = { 1: of(1), 2: of(2), 3: of(3) };
  return {
    lie,
    picks,
    fooled: lie === null ? [] : TL_NUMBERS.filter((n) => n !== lie).flatMap((n) => picks[n]),
    caught: lie === null ? [] : picks[lie],
  };
}

/** Who fooled most, and a true line that nobody believed. */
export function resultsOf(players: Players, scores: CircleGame['scores'], lines: Lines, guesses: Guesses) {
  const lies = new Map(lines.flatMap(({ userId, n, lie }) => (lie ? [[userId, n] as const] : [])));
  const rows = players
    .flatMap((userId, seat) => (userId ? [{ userId, fooled: scores[seat] ?? 0 }] : []))
    .map((row) => ({
      ...row,
      spotted: guesses.filter(({ subject, userId, pick }) => userId === row.userId && lies.get(subject) === pick)
        .length,
    }))
    .sort((a, b) => b.fooled - a.fooled || b.spotted - a.spotted);
  const most = rows[0]?.fooled ?? 0;
  /** All who share the lead; nobody while nobody was fooled. */
  const leaders = rows.filter(({ fooled }) => most > 0 && fooled === most);
  const [unbelieved = null] = players.flatMap((userId) => {
    if (!userId) return [];
    const { lie, picks } = turnOf(lines, guesses, userId);
    const count = TL_NUMBERS.reduce((sum, n) => sum + picks[n].length, 0);
    if (lie === null || count < 2) return [];
    const n = TL_NUMBERS.find((each) => each !== lie && picks[each].length === count);
    return n ? [{ userId, body: linesOf(lines, userId).find((line) => line.n === n)?.body ?? '' }] : [];
  });
  return { rows, leaders, best: leaders.length === 1 ? (leaders[0] ?? null) : null, unbelieved };
}

/** "A, B and C"; of four and more the first two, and how many others there are. */
export function nameList(names: readonly string[]): string {
  if (names.length > 3) return `${names[0]}, ${names[1]} and ${names.length - 2} more`;
  return joinNames(names);
}

const people = (count: number): string => counted(count, 'person', 'people');

/** What is said once a lie shows. */
export function revealWords(
  turn: ReturnType<typeof turnOf>,
  writer: string | null,
  me: string | null,
  nameOf: (userId: string | null) => string,
): { head: string; score: string } {
  const name = nameOf(writer);
  const isMine = writer !== null && writer === me;
  const count = turn.fooled.length;
  const head = (): string => {
    if (isMine) return count > 0 ? `You fooled ${people(count)}.` : 'They saw right through you.';
    if (me !== null && turn.caught.includes(me)) return `You caught ${name}.`;
    if (me !== null && turn.fooled.includes(me)) return `${name} got you.`;
    return `${name}’s lie`;
  };
  return { head: head(), score: `${isMine ? 'You' : name} fooled ${people(count)}` };
}

/** Who took a line for the lie. */
export function pickersLine(isLie: boolean, pickers: readonly string[]): string | null {
  if (!isLie) return pickers.length ? `${pickers.join(' + ')} picked this` : null;
  if (pickers.length === 0) return 'Nobody caught it';
  return pickers.length === 1 ? `Only ${pickers[0]} caught it` : `${pickers.join(' + ')} caught it`;
}
