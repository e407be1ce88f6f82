import type { CircleGame } from '@/backend/models/game';
import { notThereYet } from '@/games/notThereYet';
import type { TriviaFilter } from '@/games/content/triviaFilter';

/** Four options, shown as A to D. */
export type TriviaQuestion = { q: string; options: readonly string[] };

/** A question of the bank; the first round is 0. */
export type BankQuestion = TriviaQuestion & { round: number };

/** Answers the new game's id. */
export const startCircleTrivia = (_circleId: string, _filter: TriviaFilter, _timed: boolean): Promise<string> =>
  notThereYet();

/** The right option of a round, counted from 0; null while the user may not know it. */
export const liveRightAnswer = (_gameId: string, _round: number): Promise<number | null> => notThereYet();

/** The current question of a game that is played from the bank. */
export const useBankQuestion = (_game: CircleGame | null): BankQuestion | null => null;
