import type { CallPlan } from '../callPlan';

/** For so long after its start a call counts as starting, and can be joined. */
export const LATE_LIMIT_MS = 600_000;

/** A week is always 168 hours long, here as on the server: a weekly call moves with the clocks. */
const WEEK_MS = 604_800_000;

export type PlanAction = 'accept' | 'counter' | 'decline' | 'cancel' | 'join' | 'open';

type PlanView = {
  /** How it stands, where that needs saying. */
  status: string | null;
  actions: PlanAction[];
};

type Viewing = {
  now: number;
  /** The user is an admin of the plan's room. */
  isAdmin: boolean;
  nameOf: (userId: string) => string;
};

/** The plan with the start that is next: the one of a weekly plan moves on once it is over. */
export function asShown(plan: CallPlan, now: number): CallPlan {
  const late = now - plan.startsAt.getTime();
  if (!plan.weekly || late < LATE_LIMIT_MS) return plan;
  const weeks = Math.floor(late / WEEK_MS) + 1;
  return { ...plan, startsAt: new Date(plan.startsAt.getTime() + weeks * WEEK_MS) };
}

const ENDS: Partial<Record<CallPlan['status'], string>> = {
  declined: 'Declined',
  expired: 'No answer',
  cancelled: 'Cancelled',
};

/** How a plan stands, and what the user can do about it, in the order in which it is offered. */
export function planCardView(plan: CallPlan, me: string | null, { now, isAdmin, nameOf }: Viewing): PlanView {
  const { status, turnOf, createdBy, startsAt } = plan;
  const cancel: PlanAction[] = isAdmin || (me !== null && me === createdBy) ? ['cancel'] : [];
  if (status === 'proposed') {
    if (me !== null && me === turnOf) return { status: null, actions: ['accept', 'counter', 'decline'] };
    return { status: `Waiting for ${turnOf ? nameOf(turnOf) : 'an answer'}`, actions: cancel };
  }
  if (status !== 'accepted') return { status: ENDS[status] ?? 'Called off', actions: [] };
  const late = now - startsAt.getTime();
  if (late < 0) return { status: null, actions: ['open', ...cancel] };
  return late < LATE_LIMIT_MS ? { status: 'Starting now', actions: ['join'] } : { status: 'Over', actions: [] };
}

/** The actions in rows of one or two buttons. Another time stands alone below what answers the question. */
export function planButtonRows(actions: readonly PlanAction[]): PlanAction[][] {
  if (actions.length <= 2) return actions.length > 0 ? [[...actions]] : [];
  const rows: PlanAction[][] = [];
  const others = actions.filter((action) => action !== 'counter');
  for (let at = 0; at < others.length; at += 2) rows.push(others.slice(at, at + 2));
  return others.length < actions.length ? [...rows, ['counter']] : rows;
}

/** Whether nothing else is planned that is still to come, or has only just begun. */
export const canPlanAnother = (plans: readonly Pick<CallPlan, 'status' | 'startsAt'>[], now: number): boolean =>
  !plans.some(
    ({ status, startsAt }) =>
      (status === 'proposed' || status === 'accepted') && startsAt.getTime() + LATE_LIMIT_MS > now,
  );

const TOO_LATE: Record<string, string> = {
  expired: 'That time has passed.',
  ended: 'This plan is over.',
};

/** What to say when an answer to a plan came too late to change anything. The server tells how the plan stands. */
export const tooLate = (sent: 'accept' | 'decline' | 'counter', answer: string): string | null =>
  TOO_LATE[answer] ?? (answer === 'accepted' && sent !== 'accept' ? 'This plan was accepted already.' : null);
