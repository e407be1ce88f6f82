import type { Goal, GoalKind } from '../data/goals';

type Add = { label: string; /** Where the goal itself is shown. */ short: string; amount: number };

type KindWords = {
  /** On a goal's card. */
  label: string;
  /** Where a new goal is given its kind. */
  choice: string;
  about?: string;
  /** What can be put in with one press. */
  adds: Add[];
};

const NIGHT: Add = { label: 'Add a night', short: '+ Add a night', amount: 1 };

export const GOAL_WORDS: Record<GoalKind, KindWords> = {
  sum: {
    label: 'Saving up',
    choice: 'Save up an amount',
    adds: [
      { label: 'Add 1,000', short: '+ 1,000', amount: 1000 },
      { label: 'Add 10,000', short: '+ 10,000', amount: 10_000 },
    ],
  },
  days: {
    label: 'A number of days',
    choice: 'Reach a number of days',
    adds: [{ label: 'Add a day', short: '+ Add a day', amount: 1 }],
  },
  streak: {
    label: 'Counting nights',
    choice: 'Count nights',
    about: "No target. A missed night doesn't count against you.",
    adds: [NIGHT],
  },
};

export const addsFor = (kind: Goal['kind']): Add[] => (kind ? GOAL_WORDS[kind].adds : [NIGHT]);
