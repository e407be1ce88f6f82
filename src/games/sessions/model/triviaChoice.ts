import type { TriviaFilter } from '@/games/content/triviaFilter';

/** What a trivia game is started with. */
export type TriviaChoice =
  | { kind: 'bank'; filter: TriviaFilter; label: string }
  /** One of the built-in packs. */
  | { kind: 'pack'; id: string; label: string };
