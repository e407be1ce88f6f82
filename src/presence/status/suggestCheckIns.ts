import { CHECK_IN_ORDER, type Flare, type FlareKind } from '@/backend/models/checkIns';
import { timeOf } from '@/backend/models/time';
import { type Cue, type HeardMessage, latestCues } from './checkInCues';

type Suggestion = { kind: FlareKind; reason: string };

type Facts = {
  now: Date;
  /** The newest ones, oldest first. */
  messages: readonly HeardMessage[];
  /** When each kind was last sent or answered, by either of the two. */
  lastByKind: ReadonlyMap<FlareKind, number>;
  /** What the room allows. */
  kinds: readonly FlareKind[];
  partnerName: string;
  /** The user's quiet hours are on. */
  quiet: boolean;
  /** One of the two has paused. */
  dark: boolean;
};

/** The first rule of a kind that holds counts, so the stronger ones come first. */
type Rule = [kind: FlareKind, score: number, holds: boolean, reason: string];

const HOUR_MS = 3_600_000;
const MOST = 2;

/** Check-ins that fit what the partner wrote, the time of day and the silence; the best first. */
export function suggestCheckIns({ now, kinds, lastByKind, messages, partnerName, quiet, dark }: Facts): Suggestion[] {
  if (quiet || dark) return [];
  const cues = latestCues(messages, now.getTime());
  const hour = now.getHours();
  const [isDay, isAwake] = [hour >= 8 && hour < 21, hour >= 7 && hour < 23];

  // In hours, and without end for what never was.
  const hoursSince = (at = Number.NaN) => (Number.isNaN(at) ? Infinity : (now.getTime() - at) / HOUR_MS);
  const sinceCue = (cue: Cue) => hoursSince(cues.get(cue)?.at);
  const sinceCheckIn = (kind: FlareKind) => hoursSince(lastByKind.get(kind));
  const silence = hoursSince(timeOf(messages.at(-1)?.createdAt));

  const said = (cue: Cue) => `Suggested because ${partnerName} said ${cues.get(cue)?.said}`;
  const gap = "Suggested because you haven't talked for a few hours";
  const nothing = 'Suggested because nothing has been said yet';
  const rules: Rule[] = [
    ['home_safe', 3, (hour >= 18 || hour < 5) && isWithin(sinceCue('out'), 2, 6), said('out')],
    ['come_home', 3, sinceCue('coming') <= 2, said('coming')],
    ['come_home', 1, hour >= 17 && hour < 21 && sinceCheckIn('come_home') > 6, "Suggested because it's evening"],
    ['free_to_talk', 2, isDay && isWithin(sinceCue('busy'), 1, 5), said('busy')],
    ['free_to_talk', 1, isDay && messages.length > 0 && silence >= 3, gap],
    ['thinking_of_you', 2, isAwake && silence >= 3, messages.length > 0 ? gap : nothing],
    [
      'thinking_of_you',
      1,
      isAwake && CHECK_IN_ORDER.every((kind) => sinceCheckIn(kind) >= 6),
      'Suggested because there has been no check-in for a while',
    ],
  ];
  const fitting = rules.filter(([kind, , holds]) => holds && kinds.includes(kind) && sinceCheckIn(kind) >= 3);
  return fitting
    .filter(([kind], i) => fitting.findIndex(([other]) => other === kind) === i)
    .sort(([, a], [, b]) => b - a)
    .slice(0, MOST)
    .map(([kind, , , reason]) => ({ kind, reason }));
}

/** When each kind was last sent or answered, by the room's check-ins and by what was just `sent`. In milliseconds. */
export function lastCheckIns(
  flares: readonly Pick<Flare, 'kind' | 'createdAt' | 'answeredAt'>[],
  sent: ReadonlyMap<FlareKind, number>,
): Map<FlareKind, number> {
  const last = new Map(sent);
  for (const { kind, createdAt, answeredAt } of flares) {
    for (const at of [timeOf(createdAt), timeOf(answeredAt)]) {
      if (at > (last.get(kind) ?? 0)) last.set(kind, at);
    }
  }
  return last;
}

const isWithin = (hours: number, from: number, to: number) => hours >= from && hours <= to;
