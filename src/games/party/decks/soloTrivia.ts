import { packOf } from './triviaTitles';

/** What somebody who plays alone picked, and what was right: options counted from 0. */
export type SoloResult = { pick: number; answer: number };

/** The ten questions of a built-in pack, with the right answers apart; null for anything else. */
export function ownTen(pack: string) {
  const questions = packOf(pack)?.questions;
  if (!questions) return null;
  return {
    questions: questions.map(({ q, options }) => ({ q, options })),
    answers: questions.map((each) => each.answer),
  };
}

export const isRight = (result: SoloResult | null | undefined): boolean => !!result && result.pick === result.answer;

export const soloScore = (results: readonly (SoloResult | null | undefined)[]): number =>
  results.filter(isRight).length;

/** What is said at the end. */
export function soloWords(score: number, of: number): { head: string; line: string } {
  const head = `${score} of ${of}.`;
  if (score === of) return { head, line: 'Every one right.' };
  return { head, line: `${score === 0 ? 'None this time. ' : ''}Play again for new questions.` };
}

/** How an option looks once a question is answered. */
export function rowState(index: number, result: SoloResult | null | undefined): 'idle' | 'right' | 'wrong' | 'faded' {
  if (!result) return 'idle';
  if (index === result.answer) return 'right';
  return index === result.pick ? 'wrong' : 'faded';
}

export const canPlayAgain = (phase: string): boolean => phase === 'cancelled' || phase === 'done';
