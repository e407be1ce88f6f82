import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { isTaken } from '@/backend/data/missing';
import { listOf, oneOf, type Raw, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { uuid } from '@/platform/kept/random';
import type { CallPlan } from './callPlan';
import { asShown } from './plans/planRules';

const COLUMNS =
  'id, constellation_id, created_by, starts_at, kind, ring_everyone, weekly, invitees, video_id, last_rung_at, status, turn_of, proposed_by, card_message_id';
const MOST = 50;
const HOUR_MS = 3_600_000;

const STATUSES = ['proposed', 'accepted', 'declined', 'expired', 'cancelled', 'ended'] as const;

type NewPlan = Pick<CallPlan, 'roomId' | 'startsAt' | 'kind' | 'ringEveryone' | 'weekly'> & {
  /** Everybody when empty. */
  invitees: string[];
  videoId?: string | null;
  id?: string;
};

/** What was agreed on in all the user's rooms and is still to come, or has just begun; the earliest first. */
export async function upcoming(): Promise<CallPlan[]> {
  const since = new Date(Date.now() - HOUR_MS).toISOString();
  const rows = await ask(
    supabase
      .from('scheduled_calls')
      .select(COLUMNS)
      .eq('status', 'accepted')
      .or(`starts_at.gte.${since},weekly.is.true`)
      .order('starts_at')
      .limit(MOST),
  );
  const now = Date.now();
  return rows.map((row) => asShown(toScheduled(row), now)).sort((a, b) => a.startsAt.getTime() - b.startsAt.getTime());
}

/** All plans of a room, also those that came to nothing. */
export async function roomPlans(roomId: string): Promise<CallPlan[]> {
  const rows = await ask(supabase.rpc('room_plans', { p_room: roomId }));
  const now = Date.now();
  return rows.map(toScheduled).map((plan) => (plan.status === 'accepted' ? asShown(plan, now) : plan));
}

/** The room's plan with that id. */
export async function planById(roomId: string, planId: string): Promise<CallPlan | null> {
  return (await roomPlans(roomId)).find(({ id }) => id === planId) ?? null;
}

/**
 * Plans a call, or an evening of watching. In a room for two the other one has to accept it. The same id again answers
 * the plan that has it.
 */
export async function schedule({ id = uuid(), ...plan }: NewPlan): Promise<CallPlan> {
  const row = {
    id,
    constellation_id: plan.roomId,
    created_by: await myUserId(),
    starts_at: plan.startsAt.toISOString(),
    kind: plan.kind,
    ring_everyone: plan.ringEveryone,
    weekly: plan.weekly,
    invitees: plan.invitees,
    video_id: plan.videoId ?? null,
  };
  try {
    return toScheduled(await ask(supabase.from('scheduled_calls').insert(row).select(COLUMNS).single()));
  } catch (error) {
    const stored = isTaken(error) && (await planById(plan.roomId, id));
    if (!stored) throw error;
    return stored;
  }
}

/**
 * Answers a plan when it is the user's turn; a counter needs another start. "expired" says that its time has passed, and
 * "ended" that it is over; neither has changed anything.
 */
export const answerPlan = (
  planId: string,
  answer: 'accept' | 'decline' | 'counter',
  startsAt: Date | null = null,
): Promise<string> =>
  ask(
    supabase.rpc('answer_call_plan', {
      p_plan: planId,
      p_answer: answer,
      ...(startsAt && { p_starts_at: startsAt.toISOString() }),
    }),
  );

/** Calls a plan off: for whoever made it, and for admins. */
export async function cancelScheduled(planId: string): Promise<void> {
  await ask(supabase.rpc('cancel_call_plan', { p_plan: planId }));
}

/** A plan that the phone has kept. */
export function storedPlan(stored: unknown): CallPlan | null {
  const plan: { readonly [Field in keyof CallPlan]?: unknown } = Object(stored);
  const read = toScheduled({
    id: plan.id,
    constellation_id: plan.roomId,
    created_by: plan.createdBy,
    starts_at: plan.startsAt,
    kind: plan.kind,
    ring_everyone: plan.ringEveryone,
    weekly: plan.weekly,
    invitees: plan.invitees,
    video_id: plan.videoId,
    last_rung_at: plan.lastRungAt,
    status: plan.status,
    turn_of: plan.turnOf,
    proposed_by: plan.proposedBy,
    card_message_id: plan.cardMessageId,
  });
  return read.id && !Number.isNaN(read.startsAt.getTime()) ? read : null;
}

export function toScheduled(row: Raw<'scheduled_calls'>): CallPlan {
  const startOf = (time: unknown) => new Date(timeOf(textOf(time)));
  return {
    id: textOf(row.id) ?? '',
    roomId: textOf(row.constellation_id) ?? '',
    createdBy: textOf(row.created_by) ?? '',
    startsAt: startOf(row.starts_at),
    kind: oneOf(['video', 'watch'], row.kind) ?? 'audio',
    ringEveryone: row.ring_everyone === true,
    weekly: row.weekly === true,
    invitees: listOf(row.invitees).filter((person) => typeof person === 'string'),
    videoId: textOf(row.video_id),
    lastRungAt: textOf(row.last_rung_at) ? startOf(row.last_rung_at) : null,
    status: oneOf(STATUSES, row.status) ?? 'accepted',
    turnOf: textOf(row.turn_of),
    proposedBy: textOf(row.proposed_by),
    cardMessageId: textOf(row.card_message_id),
  };
}
