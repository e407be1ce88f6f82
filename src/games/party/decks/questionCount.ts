import { GUESS, LIKELY, RATHER } from './coupleDecks';
import { DAILY } from './daily';
import { TRIVIA } from './triviaPacks';

/** How many questions the app brings along. */
export const questionCount = (): number =>
  [DAILY, GUESS, RATHER, LIKELY, ...TRIVIA.map(({ questions }) => questions)].flat().length;
