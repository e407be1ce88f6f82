import { bankFilterOf, filterTitle, MIXED } from '@/games/content/triviaFilter';
import { packOf } from '@/games/party/decks/triviaTitles';
import type { TriviaChoice } from '../model/triviaChoice';

/** What the setup of a trivia game begins with. */
export type TriviaStart = { choice: TriviaChoice; timed: boolean };

/** Read from the address that a finished game leads to. */
export function triviaStart(pack: string | undefined, timed: string | undefined): TriviaStart {
  return { choice: choiceOf(pack), timed: timed === '1' };
}

function choiceOf(pack: string | undefined): TriviaChoice {
  const builtIn = packOf(pack);
  if (builtIn) return { kind: 'pack', id: builtIn.id, label: builtIn.title };
  const filter = bankFilterOf(pack) ?? MIXED;
  return { kind: 'bank', filter, label: filterTitle(filter) ?? 'Mixed' };
}
