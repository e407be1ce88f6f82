import type { CircleGame } from '@/backend/models/game';
import { leftClock } from '@/clock';
import { DEV2_DRAW } from '@/design/tokens/gameColours';
import { within } from '@/within';

export const DG_PICK_MS = 20_000;
export const DG_DRAW_MS = 80_000;
export const DG_REVEAL_MS = 6_000;
/** The most characters in a guess. */
export const DG_GUESS_MAX = 40;
export const DG_INK_COUNT = DEV2_DRAW.inks.length;
/** The most points in a stroke that is sent. */
export const DG_MAX_POINTS = 400;
/** Strokes are sent in parts of the board, from 0 to this. */
export const DG_SCALE = 1000;
/** By level, from 1. */
export const DG_LEVELS = [
  { name: 'Easy', times: '×1' },
  { name: 'Medium', times: '×1.5' },
  { name: 'Hard', times: '×2' },
] as const;

/** How far a point is from the last one that is kept, at least. */
const APART = 4;

export type DgStage = 'pick' | 'draw' | 'reveal';
export type DgVerdict = 'right' | 'close' | 'wrong';

export type DgStroke = {
  /** Later ones lie over earlier ones. */
  seq: number;
  /** The ink's number, from 1. */
  colour: number;
  /** x and y by turns. */
  pts: readonly number[];
};

export type DgWord = {
  round: number;
  /** One of each level, for whoever picks. */
  words: readonly string[] | null;
  /** For whoever draws, and at the end for all. */
  word: string | null;
  /** Its letters for the others, "_" for one that is hidden. */
  hint: string | null;
};

export type DgFeedEntry = {
  userId: string;
  /** Null where it would give the word away. */
  body: string | null;
  verdict: DgVerdict;
  points: number;
  at: number;
};

export type DgSlot = { kind: 'gap' } | { kind: 'letter'; /** Null while it is hidden. */ shown: string | null };

/** `delta` is what the round brought. */
export type DgTableRow = { userId: string; total: number; delta: number };

type Board = CircleGame['board'];
type Players = CircleGame['players'];

export const stageOf = (board: Board): DgStage => (board[0] === 2 ? 'reveal' : board[0] === 1 ? 'draw' : 'pick');
export const drawerSeat = (board: Board): number => board[1] ?? 0;
export const drawerOf = (players: Players, board: Board): string | null => players[drawerSeat(board) - 1] ?? null;
export const levelOf = (board: Board): number => board[2] ?? 0;
export const roundsOf = (board: Board): number => board[3] ?? 0;
/** How many have guessed the word. */
export const gotOf = (board: Board): number => board[4] ?? 0;
export const drawerPointsOf = (board: Board): number => board[5] ?? 0;

const SPANS = { pick: DG_PICK_MS, draw: DG_DRAW_MS, reveal: DG_REVEAL_MS };
/** How long a stage lasts, in ms. */
export const spanOf = (stage: DgStage): number => SPANS[stage];

/** A time that is left, as "1:20". */
export const clockOf = leftClock;

export const guessersOf = (players: Players, board: Board): string[] =>
  players.filter((player, at) => player !== null && at !== drawerSeat(board) - 1) as string[];

export const slotsOf = (hint: string | null): DgSlot[] =>
  [...(hint ?? '')].map((each) =>
    each === ' ' ? { kind: 'gap' } : { kind: 'letter', shown: each === '_' ? null : each },
  );

/** Who has how much, most points first. */
export const tableOf = (
  players: Players,
  scores: CircleGame['scores'],
  board: Board,
  feed: readonly DgFeedEntry[],
): DgTableRow[] =>
  players
    .flatMap((userId, at) => {
      if (userId === null) return [];
      const guessed = feed.find((entry) => entry.userId === userId && entry.verdict === 'right');
      const delta = at === drawerSeat(board) - 1 ? drawerPointsOf(board) : (guessed?.points ?? 0);
      return [{ userId, total: scores[at] ?? 0, delta }];
    })
    .sort((a, b) => b.total - a.total);

export type Point = { x: number; y: number };

const partOf = (at: number, size: number) => within(Math.round((at / size) * DG_SCALE), 0, DG_SCALE);

/** A finger's path on a board of this size, as it is sent. Empty where there is nothing to send. */
export function encodeStroke(points: readonly Point[], width: number, height: number): number[] {
  if (!(width > 0 && height > 0)) return [];
  const path = points.map(({ x, y }) => ({ x: partOf(x, width), y: partOf(y, height) }));
  const end = path.at(-1);
  if (!end) return [];

  let last: Point | undefined;
  let kept = path.filter((point) => {
    const isKept = !last || Math.abs(point.x - last.x) + Math.abs(point.y - last.y) >= APART;
    if (isKept) last = point;
    return isKept;
  });
  if (last?.x !== end.x || last.y !== end.y) kept.push(end);

  if (kept.length > DG_MAX_POINTS) {
    const step = Math.ceil(kept.length / DG_MAX_POINTS);
    const isEndKept = (kept.length - 1) % step === 0;
    kept = kept.filter((_, at) => at % step === 0);
    if (!isEndKept) kept = [...kept.slice(0, DG_MAX_POINTS - 1), end];
  }
  return kept.flatMap(({ x, y }) => [x, y]);
}

/** The line through these points, which is a dot where there is only one. */
export function lineThrough(points: readonly Point[]): string {
  const texts = points.map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`);
  const [first] = texts;
  return first === undefined ? '' : `M${(texts.length > 1 ? texts : [first, first]).join(' L')}`;
}

/** What draws a stroke on a board of this size. */
export function pathOf(pts: readonly number[], width: number, height: number): string {
  const points: Point[] = [];
  for (let at = 0; at + 1 < pts.length; at += 2) {
    points.push({ x: ((pts[at] ?? 0) / DG_SCALE) * width, y: ((pts[at + 1] ?? 0) / DG_SCALE) * height });
  }
  return lineThrough(points);
}
