import { clockOf, endClock, timeOf } from '@/backend/models/time';
import { dayNumber } from '@/dayKey';
import type { RecentCall } from '../CallContext';

export type CallOutcome =
  | 'completed'
  | 'droppedAfterConnect'
  | 'noAnswer'
  | 'declinedByMe'
  | 'declinedByThem'
  | 'failedBeforeConnect'
  | 'missed';

type Direction = RecentCall['direction'];

/** How a call went, from the word it ended with. */
export function outcomeOf(direction: Direction, reason: string, everConnected: boolean): CallOutcome {
  if (everConnected) return reason === 'failed' ? 'droppedAfterConnect' : 'completed';
  if (reason === 'failed') return 'failedBeforeConnect';
  if (reason === 'declined') return direction === 'outgoing' ? 'declinedByThem' : 'declinedByMe';
  if (direction === 'outgoing') return 'noAnswer';
  return reason === 'unanswered' || reason === 'dark' ? 'missed' : 'failedBeforeConnect';
}

export function callLabel(kind: 'audio' | 'video', group = false): string {
  const label = kind === 'video' ? 'video' : 'audio';
  return group ? `Group ${label}` : label.replace(/^./, (first) => first.toUpperCase());
}

/** As in 7m or 1h 5m. */
export function spokenDuration(seconds: number): string {
  const minutes = Math.floor(seconds / 60);
  if (minutes < 1) return 'under a minute';
  return minutes < 60 ? `${minutes}m` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}

export type CallRecord = {
  id: string;
  /** The person's or the room's. */
  name: string;
  kind: 'audio' | 'video';
  group?: boolean;
  /** When it began or rang (ms). */
  at: number;
  seconds: number;
  direction: Direction;
  outcome: CallOutcome;
  /** The user has left it to the others. */
  isGoingOn?: boolean;
};

const HOW: Partial<Record<CallOutcome, string>> = {
  droppedAfterConnect: 'cut off',
  noAnswer: 'no answer',
  declinedByMe: 'declined',
  declinedByThem: 'declined',
  failedBeforeConnect: "didn't connect",
};

/** What who listens is told once a call is over. */
const SPOKEN: Record<CallOutcome, (name: string) => string> = {
  completed: (name) => `Call with ${name} ended`,
  droppedAfterConnect: (name) => `Call with ${name} was cut off`,
  noAnswer: (name) => `No answer from ${name}`,
  declinedByMe: (name) => `Declined the call from ${name}`,
  declinedByThem: (name) => `${name} declined`,
  failedBeforeConnect: (name) => `Call with ${name} didn't connect`,
  missed: (name) => `Missed call from ${name}`,
};

/** The call as a line among the recent ones. */
export function toCallRow(record: CallRecord, now = Date.now()): RecentCall {
  const { id, name: title, kind, group, at, seconds, direction, outcome, isGoingOn } = record;
  const label = callLabel(kind, group);
  const when = whenWas(new Date(at), new Date(now));
  const missed = outcome === 'missed';
  const hasTalked = outcome === 'completed' || outcome === 'droppedAfterConnect';
  const parts = missed
    ? [`Missed ${label.toLowerCase()} call`, when]
    : [label, hasTalked && spokenDuration(seconds), HOW[outcome], when];
  const detail = parts.filter(Boolean).join(' · ');
  const spoken = isGoingOn ? 'You left the call' : SPOKEN[outcome](title);
  return { id, title, detail, spoken, direction, missed };
}

function whenWas(at: Date, now: Date): string {
  const clock = clockOf(at.toISOString());
  const days = dayNumber(now) - dayNumber(at);
  if (days <= 0) return clock;
  return days === 1 ? `yesterday ${clock}` : `${at.toLocaleDateString([], { weekday: 'long' })} ${clock}`;
}

/** Said in place of a call to somebody who has gone dark. `until` is a time of day, which may have its day. */
export const darkNotice = (name: string, until: string): string =>
  `${name} is paused until ${until}. Their phone won't ring, and they'll see a missed call.`;

/** Why a call can't ring now, if it can't. */
export const dialGate = (name: string, darkUntil: string | null | undefined, now = Date.now()): string | null =>
  darkUntil && timeOf(darkUntil) > now ? darkNotice(name, endClock(darkUntil, now)) : null;
