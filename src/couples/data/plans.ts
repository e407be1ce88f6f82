import { ask, BackendError } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { isTaken } from '@/backend/data/missing';
import type { Row } from '@/backend/models/rows';
import { timeOf } from '@/backend/models/time';
import type { DayKey } from '@/dayKey';
import { uuid } from '@/platform/kept/random';

type PlanRow = Row<'couple_plans'>;
export type CouplePlanKind = PlanRow['kind'];

/** Something that a couple wants to do. Times are in milliseconds. */
export type CouplePlan = {
  id: string;
  kind: CouplePlanKind;
  title: string;
  note: string | null;
  addedBy: string;
  doneBy: string | null;
  doneAt: number | null;
  onDate: DayKey | null;
  /** As in "19:30", with or without seconds. */
  atTime: string | null;
  createdAt: number | null;
};

/** When a plan is: a day, perhaps with a time, in the zone that both were given in. */
type PlanTime = { onDate?: DayKey | null; atTime?: string | null; tz?: string | null };
type PlanDraft = PlanTime & { kind: CouplePlanKind; title: string; note?: string | null };
type PlanChange = PlanTime & { kind: CouplePlanKind; title: string };

/** Whether a plan is done, and who ticked it off. */
export type PlanDone = { done: boolean; doneBy: string | null };

const COLUMNS = 'id, kind, title, note, added_by, done_by, done_at, created_at';
const MISSING_COLUMN = '42703';

/** The room's plans, newest first. */
export async function readPlans(roomId: string): Promise<CouplePlan[]> {
  const read = <Columns extends string>(columns: Columns) =>
    supabase
      .from('couple_plans')
      .select(columns)
      .eq('constellation_id', roomId)
      .order('created_at', { ascending: false })
      .limit(500);
  try {
    return (await ask(read(`${COLUMNS}, on_date, at_time`))).map(planOf);
  } catch (error) {
    if (!(error instanceof BackendError) || error.code !== MISSING_COLUMN) throw error;
    return (await ask(read(COLUMNS))).map(planOf); // a backend from before plans had days
  }
}

function planOf(row: Omit<PlanRow, 'constellation_id' | 'tz' | 'on_date' | 'at_time'> & Partial<PlanRow>): CouplePlan {
  return {
    id: row.id,
    kind: row.kind,
    title: row.title,
    note: row.note || null,
    addedBy: row.added_by,
    doneBy: row.done_by,
    doneAt: row.done_at ? timeOf(row.done_at) : null,
    onDate: row.on_date ?? null,
    atTime: row.at_time ?? null,
    createdAt: row.created_at ? timeOf(row.created_at) : null,
  };
}

/** The same id again replaces what was stored first: the answer to that may have been lost, and the words corrected since. */
export async function addPlan(roomId: string, addedBy: string, draft: PlanDraft, id = uuid()): Promise<void> {
  const { kind, title, note, onDate, atTime, tz } = draft;
  const plan = { id, constellation_id: roomId, added_by: addedBy, kind, title, note: note || null };
  const when = onDate && { on_date: onDate, at_time: atTime || null, tz: tz || null };
  try {
    await ask(supabase.from('couple_plans').insert({ ...plan, ...when }));
  } catch (error) {
    if (!isTaken(error)) throw error;
    await editPlan(id, draft);
  }
}

export async function setPlanDone(planId: string, done: boolean): Promise<PlanDone> {
  const now = await ask(supabase.rpc('set_plan_done', { p_plan: planId, p_done: done }));
  return { done: now?.done ?? false, doneBy: now?.done_by ?? null };
}

/** Without a day, the plan keeps the one it has. */
export async function editPlan(planId: string, { kind, title, onDate, atTime, tz }: PlanChange): Promise<void> {
  const when = onDate && { on_date: onDate, at_time: atTime || null, ...(tz && { tz }) };
  const plan = supabase.from('couple_plans').update({ kind, title, ...when });
  const changed = await ask(plan.eq('id', planId).select('id'));
  if (changed.length === 0) throw Object.assign(new Error('That plan is no longer here.'), { code: 'P0002' });
}

export async function removePlan(planId: string): Promise<void> {
  await ask(supabase.from('couple_plans').delete().eq('id', planId));
}
