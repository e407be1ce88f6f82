import { UUID } from '@/backend/models/fields';
import {
  CATEGORIES,
  CATEGORY_LABEL,
  CONTINENT_LABEL,
  CONTINENTS,
  DIFFICULTIES,
  DIFFICULTY_LABEL,
  ERA_GROUPS,
  ERA_LABEL,
  SPORT_FILTERS,
  TAG_LABEL,
  TOPIC_LABEL,
} from './triviaWords';

/** What the question bank deals from: anything, or a group and a value, as "category.food". */
export type TriviaFilter =
  | typeof MIXED
  | `${'category' | 'continent' | 'era' | 'difficulty' | 'topic' | 'tag'}.${string}`;

export const MIXED = 'mixed';

type Option = { filter: TriviaFilter; label: string };
type FilterGroup = {
  key: 'sport' | 'category' | 'continent' | 'era' | 'difficulty';
  title: string;
  options: readonly Option[];
};

const FILTER = /^(?:mixed|(?:category|continent|era|difficulty|topic|tag)\.[a-z\d-]{1,20})$/;

/** Also true for a value that has no words: the server decides what it can deal. */
export const isFilter = (text: unknown): text is TriviaFilter => typeof text === 'string' && FILTER.test(text);

const wordsFor = (labels: Readonly<Record<string, string>>, value: string): string | null =>
  Object.hasOwn(labels, value) ? (labels[value] ?? null) : null;

function partsOf(filter: string): [group: string, value: string] {
  const [group = '', value = ''] = filter.split('.');
  return [group, value];
}

export function sportLabel(filter: string): string | null {
  if (filter === 'category.sport') return 'Sports mix';
  const [group, value] = partsOf(filter);
  if (group === 'topic') return wordsFor(TOPIC_LABEL, value);
  return group === 'tag' ? wordsFor(TAG_LABEL, value) : null;
}

/** What the setup of a trivia game offers. */
export const FILTER_GROUPS: readonly FilterGroup[] = [
  {
    key: 'sport',
    title: 'Sports',
    options: SPORT_FILTERS.map((filter) => ({ filter, label: sportLabel(filter) ?? filter })),
  },
  {
    key: 'category',
    title: 'By subject',
    options: CATEGORIES.filter((value) => value !== 'general' && value !== 'sport').map((value) => ({
      filter: `category.${value}` as const,
      label: CATEGORY_LABEL[value],
    })),
  },
  {
    key: 'continent',
    title: 'By part of the world',
    options: CONTINENTS.filter((value) => value !== 'world' && value !== 'antarctica').map((value) => ({
      filter: `continent.${value}` as const,
      label: CONTINENT_LABEL[value],
    })),
  },
  {
    key: 'era',
    title: 'By time',
    options: ERA_GROUPS.map((value) => ({ filter: `era.${value}` as const, label: ERA_LABEL[value] })),
  },
  {
    key: 'difficulty',
    title: 'By difficulty',
    options: DIFFICULTIES.map((value) => ({
      filter: `difficulty.${value}` as const,
      label: DIFFICULTY_LABEL[value],
    })),
  },
];

/** The words for a filter; null for a value that has none. */
export function filterTitle(filter: string): string | null {
  if (filter === MIXED) return 'Mixed';
  const offered = FILTER_GROUPS.flatMap(({ options }) => options).find((option) => option.filter === filter);
  if (offered) return offered.label;
  const [group, value] = partsOf(filter);
  if (group === 'continent') return wordsFor(CONTINENT_LABEL, value);
  return group === 'category' ? wordsFor(CATEGORY_LABEL, value) : sportLabel(filter);
}

const BANK = 'bank:';

/** A circle's trivia game says in its pack that it is dealt from the bank, and with which filter. */
export const isBankPack = (pack: string | null | undefined): boolean => pack?.startsWith(BANK) ?? false;

export function bankFilterOf(pack: string | null | undefined): TriviaFilter | null {
  const filter = isBankPack(pack) ? pack?.split(':')[1] : null;
  return isFilter(filter) ? filter : null;
}

export const bankPackTitle = (pack: string | null | undefined): string | null =>
  isBankPack(pack) ? (filterTitle(bankFilterOf(pack) ?? MIXED) ?? 'Mixed') : null;

/** Whether a couple's trivia round was dealt from the bank, and isn't a built-in pack. */
export const isDealId = (id: string): boolean => UUID.test(id);

export function dealTitle(filter: string | null | undefined): string {
  const label = filter && filter !== MIXED ? filterTitle(filter) : null;
  return label ? `Trivia: ${label}` : 'Mixed trivia';
}

/** The sentence for a refusal to deal; null when it was something else. */
export function triviaRefusal(error: unknown): string | null {
  const { message } = Object(error) as { message?: unknown };
  const text = String(message ?? '');
  if (text.includes('no_such_pack')) return 'There are not enough questions for that yet. Try another.';
  return /not_in_this_couple|not_a_member/.test(text) ? "You're not in this room any more." : null;
}
