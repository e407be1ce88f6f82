import { clock } from '@/clock';
import { dayNumber, weekdayName } from '@/dayKey';
import type { CallPlan } from './callPlan';

const KINDS: Record<CallPlan['kind'], string> = {
  watch: 'Watch together',
  video: 'Video call',
  audio: 'Audio call',
};

export const kindLabel = (kind: CallPlan['kind']): string => KINDS[kind];

/** When a call is, as in "Tomorrow at 20:30". */
export const whenLabel = (start: Date, now: Date): string => `${dayOf(start, now)} at ${clockAt(start)}`;

/** As in "Video call with Family, Tomorrow at 19:00, every week". */
export const planSummary = (what: string, who: string, when: string, weekly: boolean): string =>
  `${what} with ${who}, ${when}${weekly ? ', every week' : ''}`;

/** The same over the next call, as in "Tonight · 20:30". */
export function bannerKicker(start: Date, now: Date): string {
  const day = dayOf(start, now);
  return `${day === 'Today' && start.getHours() >= 17 ? 'Tonight' : day} · ${clockAt(start)}`;
}

export const bannerTitle = (kind: CallPlan['kind'], who: string): string => `${kindLabel(kind)} with ${who}`;

const clockAt = (date: Date): string => clock(date.getHours(), date.getMinutes());

function dayOf(date: Date, now: Date): string {
  const ahead = dayNumber(date) - dayNumber(now);
  if (ahead === 0) return 'Today';
  if (ahead === 1) return 'Tomorrow';
  if (ahead > 1 && ahead < 7) return weekdayName(date);
  return date.toLocaleDateString('en-GB', { day: 'numeric', month: 'short' });
}
