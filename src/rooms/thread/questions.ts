import { createTurns } from '@/turns';

/**
 * Asks the backend one question after the other. Its answer may have been under way for long: what was told meanwhile is
 * newer, and so it is done again after the answer.
 */
export function createQuestions() {
  let told: (() => void)[] = []; // since the last question
  return {
    inTurn: createTurns(),
    tell(change: () => void) {
      told.push(change);
      change();
    },
    async ask<T>(question: () => Promise<T>, answered: (answer: T) => void): Promise<void> {
      told = [];
      answered(await question());
      for (const change of told) change();
    },
  };
}
