import { bankFilterOf, filterTitle, isBankPack, isFilter, MIXED } from '@/games/content/triviaFilter';
import { PACK_FILTER, TRIVIA, type TriviaPackEntry } from './triviaPacks';

/** The pack of a trivia night: questions of the bank, and none of the built-in packs. */
export const NIGHT = 'night';

export const packOf = (id: string | null | undefined): TriviaPackEntry | undefined =>
  TRIVIA.find((pack) => pack.id === id);

export const isPackId = (id: string | null | undefined): boolean => packOf(id) !== undefined;

/** What a couple's trivia game is called. */
export const packTitle = (pack: string | null | undefined, filter?: string | null): string =>
  packOf(pack)?.title ?? nightTitle(filter);

const nightTitle = (filter: string | null | undefined): string =>
  (isFilter(filter) && filter !== MIXED && filterTitle(filter)) || 'Trivia night';

/** What a circle's trivia game is called. One from the bank has the name of the built-in pack that is like it. */
export function gamePackTitle(pack: string | null | undefined): string {
  const builtIn = packOf(pack);
  if (builtIn) return builtIn.title;
  const filter = isBankPack(pack) ? bankFilterOf(pack) : null;
  if (!filter) return 'Trivia';
  return TRIVIA.find(({ id }) => PACK_FILTER[id] === filter)?.title ?? nightTitle(filter);
}
