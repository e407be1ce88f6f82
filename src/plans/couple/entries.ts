/*
 * Turns plans, calls and dates into one kind of entry, so that the calendar can sort and draw them
 * together. Each entry keeps its original record beside the shared day, time and done fields, and
 * the source tag tells which record that is. detailLine reads that record again to write the words
 * under the title. startsIn stands apart and words the time left before a moment.
 */
import type { CallPlan } from '@/calls/callPlan';
import { kindLabel } from '@/calls/planWords';
import { clock } from '@/clock';
import { counted } from '@/counted';
import type { CouplePlan } from '@/couples/data/plans';
import type { DayItem } from '../data/dayItems';
import { countdownLabel, dayKey, partsOf, timeLabel } from '../data/days';
import type { RoomEvent } from '../data/events';
import { answersLine } from '../data/eventWords';
import { PLAN_WORDS } from './planKinds';

type Source =
  | { source: 'plan'; plan: CouplePlan }
  | { source: 'call'; call: CallPlan }
  | { source: 'event'; event: RoomEvent };

/** Anything on the couple's calendar. */
export type Entry = DayItem & { id: string; title: string } & Source;

/**
 * Also used alone for ideas, whose missing date becomes a day that entriesOf would filter out.
 */
export const planEntry = (plan: CouplePlan): Entry => ({
  source: 'plan',
  plan,
  id: plan.id,
  title: plan.title,
  day: plan.onDate ?? '',
  time: timeLabel(plan.atTime),
  done: plan.doneAt !== null,
});

/**
 * Day and time come from the same Date, with the hours read in the device's own time zone.
 */
const momentOf = (at: Date) => ({ day: dayKey(at), time: clock(at.getHours(), at.getMinutes()) });

/** Plans, calls and dates that have a real day. Of what falls together, plans come first. */
export function entriesOf(
  plans: readonly CouplePlan[],
  calls: readonly CallPlan[],
  events: readonly RoomEvent[],
): Entry[] {
  const all: Entry[] = [
    ...plans.map(planEntry),
    ...calls.map((call): Entry => {
      // Declined, expired, cancelled and ended calls all count as done; a call still waiting for
      // an answer does not.
      const done = call.status !== 'proposed' && call.status !== 'accepted';
      return { source: 'call', call, id: call.id, title: kindLabel(call.kind), ...momentOf(call.startsAt), done };
    }),
    ...events.map((event): Entry => {
      return { source: 'event', event, id: event.id, title: event.title, ...momentOf(event.at), done: false };
    }),
  ];
  // Drops undated ideas and impossible days such as 2026-02-30. The list is not sorted by time
  // here, but its order of plans, calls and dates decides ties later, so it must be kept.
  return all.filter(({ day }) => partsOf(day) !== null);
}

export type Pair = { me: string; myName: string; partner: { userId: string; name: string } };

/** What stands under an entry's title. With `today`, it begins with how far away the day is. */
export function detailLine(entry: Entry, pair: Pair, today?: string): string {
  const parts = [today && countdownLabel(entry.day, today), ...detailsOf(entry, pair)];
  // Empty parts go before joining, so a plan without a time reads "Eat · added by Noor".
  const line = parts.filter(Boolean).join(' · ');
  return line.charAt(0).toUpperCase() + line.slice(1);
}

function detailsOf(entry: Entry, { me, myName, partner }: Pair): (string | null)[] {
  // Whoever is not the reader gets the partner's name, and so does null.
  const nameOf = (person: string | null) => (person === me ? myName : partner.name);
  if (entry.source === 'plan') {
    const { kind, doneBy, addedBy } = entry.plan;
    const who = entry.done ? `done by ${nameOf(doneBy)}` : `added by ${nameOf(addedBy)}`;
    return [PLAN_WORDS[kind] ?? 'Plan', entry.time, who];
  }
  if (entry.source === 'call') {
    const { status, turnOf, weekly } = entry.call;
    // Used for proposed calls alone. A proposal with no turn set reads as waiting for the partner.
    const waiting = turnOf === me ? 'waiting for your answer' : `waiting for ${partner.name}`;
    return [entry.time, status === 'proposed' ? waiting : CALL_STATUS_WORDS[status], weekly ? 'every week' : null];
  }
  return [entry.time, entry.event.place, answersLine(entry.event.replies, me, partner)];
}

/**
 * Being a Record over the status type, it must name each status. Null adds nothing to the line, as
 * for an accepted call.
 */
const CALL_STATUS_WORDS: Record<CallPlan['status'], string | null> = {
  proposed: null,
  accepted: null,
  declined: 'declined',
  expired: 'no answer',
  cancelled: 'cancelled',
  ended: 'called off',
};

const MINUTES_A_DAY = 1440;

/** As in "in 40 minutes" or "in 3 hours"; null for what has begun or is more than a day away. */
export function startsIn(at: Date, now: Date): string | null {
  // Rounded to the nearest minute, so with 20 seconds left this is 0 and the result is already
  // null.
  const minutes = Math.round((at.getTime() - now.getTime()) / 60_000);
  // Written as a negated range so that an invalid date also gives null: NaN fails both
  // comparisons.
  if (!(minutes > 0 && minutes < MINUTES_A_DAY)) return null;
  // Hours are rounded too: 89 minutes read as 1 hour and 90 as 2.
  const [count, unit] = minutes < 60 ? [minutes, 'minute'] : [Math.round(minutes / 60), 'hour'];
  return `in ${counted(count, unit)}`;
}
