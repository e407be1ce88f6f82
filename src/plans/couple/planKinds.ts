import type { CouplePlanKind } from '@/couples/data/plans';

type Kind = { key: CouplePlanKind; label: string; /** What to write of it. */ hint: string };

/** What a plan can be, in the order of the forms. */
export const PLAN_KINDS: readonly Kind[] = [
  { key: 'date', label: 'Date', hint: 'What you will do' },
  { key: 'eat', label: 'Eat', hint: 'A place to eat' },
  { key: 'goal', label: 'Goal', hint: 'Something to work towards' },
  { key: 'place', label: 'Place', hint: 'Somewhere to go' },
  { key: 'watch', label: 'Watch', hint: 'A film or series' },
  { key: 'try', label: 'Try', hint: 'Something to try' },
  { key: 'gift', label: 'Gift', hint: 'A gift idea' },
];

/** What a plan's line begins with. */
export const PLAN_WORDS: Readonly<Record<string, string>> = {
  date: 'Date',
  eat: 'Eat',
  goal: 'Goal',
  place: 'Place',
  watch: 'To watch',
  try: 'To try',
  gift: 'Gift',
};

/** Ideas without a day, in the order of their tiles. */
export const IDEA_GROUPS: readonly Kind[] = [
  { key: 'date', label: 'Date', hint: 'A date idea' },
  { key: 'place', label: 'Places', hint: 'Somewhere to go' },
  { key: 'try', label: 'To try', hint: 'Something to try' },
  { key: 'watch', label: 'To watch', hint: 'A film or series' },
  { key: 'eat', label: 'To eat', hint: 'A place to eat' },
  { key: 'gift', label: 'Gifts', hint: 'A gift idea' },
  { key: 'goal', label: 'Goals', hint: 'Something to work towards' },
];
