/*
 * Reads and changes the goals of a room and what people have put towards them. No total is read
 * from the backend: each reading fetches the goals first, then all of their contributions at once,
 * and goalOf adds up those that belong to each goal. What is new gets its id on this side before
 * it is sent, so a caller that passes the same id again repeats the same insert and doesn't make a
 * second one.
 */
import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { looseNumber, oneOf, type Raw, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { storeOnce } from '@/backend/data/storeOnce';
import type { DayKey } from '@/dayKey';
import { uuid } from '@/platform/kept/random';
import { allRows } from '@/backend/client/allRows';

/** An amount of money to save up, a number of days to reach, or nights to count. */
export const GOAL_KINDS = ['sum', 'days', 'streak'] as const;
export type GoalKind = (typeof GOAL_KINDS)[number];

/**
 * One step towards a goal: money for a sum, and a plain count for days or nights.
 */
export type GoalContribution = {
  id: string;
  goalId: string;
  /** Empty once the account is gone. */
  userId: string;
  amount: number;
  note: string | null;
  at: Date;
};

/** What a room works towards together. */
export type Goal = {
  id: string;
  constellationId: string;
  title: string;
  /** Null for a kind that this app doesn't know yet. */
  kind: GoalKind | null;
  /**
   * Counts for a sum only, as targetDays does for days. A streak has neither.
   */
  target: number | null;
  currency: string;
  targetDays: number | null;
  dueOn: DayKey | null;
  createdBy: string;
  status: 'open' | 'closed';
  /**
   * The sum of the parts below, worked out at each reading, so it is right only if all of them
   * were read.
   */
  soFar: number;
  /** Newest first. */
  parts: GoalContribution[];
};

export type NewGoal = {
  title: string;
  kind: GoalKind;
  target?: number | null;
  targetDays?: number | null;
  dueOn?: DayKey | null;
};

/**
 * The columns that goalOf reads must be named here, or they arrive as undefined and fall back to
 * its defaults.
 */
const GOAL =
  'id, constellation_id, title, kind, target_amount, currency, target_days, due_on, created_by, closed_at, status';
const CONTRIBUTION = 'id, goal_id, user_id, amount, note, at';

/** The room's open goals, newest first. */
export async function readGoals(roomId: string): Promise<Goal[]> {
  const open = supabase.from('goals').select(GOAL).eq('constellation_id', roomId).eq('status', 'open');
  return withParts(await ask(open.order('created_at', { ascending: false })));
}

/** The goal, open or closed; none when it isn't there for the user. */
export async function readGoal(goalId: string): Promise<Goal | null> {
  // An unknown id gives no rows, and withParts then gives an empty list, so goal is undefined and
  // the answer null.
  const [goal] = await withParts(await ask(supabase.from('goals').select(GOAL).eq('id', goalId)));
  return goal ?? null;
}

async function withParts(rows: Raw<'goals'>[]): Promise<Goal[]> {
  // Without goals there is nothing to ask for, which saves the second request.
  if (rows.length === 0) return [];
  const parts = await readParts(rows.map((row) => textOf(row.id) ?? ''));
  return rows.map((row) => goalOf(row, parts));
}

async function readParts(goalIds: string[]): Promise<GoalContribution[]> {
  // Contributions can be many, so they are read range by range. The order by id settles equal
  // times: without it, rows of the same moment could change places between two ranges, and one
  // would be counted twice or left out.
  const rows = await allRows((from, to) => {
    const parts = supabase.from('goal_contributions').select(CONTRIBUTION).in('goal_id', goalIds);
    return parts.order('at', { ascending: false }).order('id').range(from, to);
  });
  return rows.map(contributionOf);
}

/**
 * Pure, so it can be given any rows. A kind outside GOAL_KINDS becomes null, a currency that isn't
 * three capital letters becomes NGN, and a status other than closed counts as open.
 */
export function goalOf(row: Raw<'goals'>, contributions: readonly GoalContribution[]): Goal {
  const id = textOf(row.id) ?? '';
  const parts = contributions.filter(({ goalId }) => goalId === id);
  return {
    id,
    constellationId: textOf(row.constellation_id) ?? '',
    title: textOf(row.title) ?? '',
    kind: oneOf(GOAL_KINDS, row.kind),
    target: looseNumber(row.target_amount),
    currency: /^[A-Z]{3}$/.exec(textOf(row.currency) ?? '')?.[0] ?? 'NGN',
    targetDays: looseNumber(row.target_days),
    dueOn: textOf(row.due_on),
    createdBy: textOf(row.created_by) ?? '',
    status: row.status === 'closed' ? 'closed' : 'open',
    soFar: parts.reduce((sum, { amount }) => sum + amount, 0),
    parts,
  };
}

/**
 * An amount that can't be read counts as 0, which keeps the sum in goalOf a number.
 */
function contributionOf(row: Raw<'goal_contributions'>): GoalContribution {
  return {
    id: textOf(row.id) ?? '',
    goalId: textOf(row.goal_id) ?? '',
    userId: textOf(row.user_id) ?? '',
    amount: looseNumber(row.amount) ?? 0,
    note: textOf(row.note),
    at: new Date(timeOf(textOf(row.at))),
  };
}

/** Answers the new goal's id. The same one again stores nothing more. */
export async function makeGoal(roomId: string, made: NewGoal, id = uuid()): Promise<string> {
  const { title, kind, target, targetDays, dueOn } = made;
  // Only the target that fits the kind is stored: a sum of 5000 that also came with targetDays 3
  // keeps 5000 and a null for the days. No currency is sent.
  const goal = {
    id,
    constellation_id: roomId,
    created_by: await myUserId(),
    title: title.trim(),
    kind,
    target_amount: kind === 'sum' ? (target ?? null) : null,
    target_days: kind === 'days' ? (targetDays ?? null) : null,
    due_on: dueOn ?? null,
  };
  await storeOnce(supabase.from('goals').insert(goal));
  return id;
}

/**
 * To repeat an uncertain save, pass the id of the first try. Without one, each call makes a new id
 * and so adds the amount again. A blank note is stored as null.
 */
export async function addToGoal(goalId: string, amount: number, note = '', id = uuid()): Promise<void> {
  const added = { id, goal_id: goalId, user_id: await myUserId(), amount, note: note.trim() || null };
  await storeOnce(supabase.from('goal_contributions').insert(added));
}

/**
 * Nothing else needs changing, as the next reading adds up what is left.
 */
export async function takeBack(contributionId: string): Promise<void> {
  await ask(supabase.from('goal_contributions').delete().eq('id', contributionId));
}

/**
 * The contributions stay, so readGoal still gives a closed goal its full sum, while readGoals
 * leaves it out.
 */
export async function setGoalStatus(goalId: string, status: Goal['status']): Promise<void> {
  await ask(supabase.from('goals').update({ status }).eq('id', goalId));
}

export const closeGoal = (goalId: string): Promise<void> => setGoalStatus(goalId, 'closed');
