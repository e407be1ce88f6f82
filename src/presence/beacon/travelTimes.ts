import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { listOf, numberOf, oneOf, textOf, timeTextOf } from '@/backend/models/fields';
import { clockOf } from '@/backend/models/time';
import { distanceText } from '@/rooms/ledger/exactFix';

/** The ways to travel, in the order in which they are shown. */
const MODE_LABEL = {
  walking: 'Walking',
  running: 'Running, at an easy pace',
  cycling: 'By bike',
  driving: 'By car',
} as const;
type TravelMode = keyof typeof MODE_LABEL;
const MODES = Object.keys(MODE_LABEL) as TravelMode[];

/** One way to somebody, and how long it takes. */
export type TravelLeg = { mode: TravelMode; metres: number; seconds: number };

/** `asOf` is from when the two places are. A `problem` is the backend's word, for `travelProblem`. */
type TravelResult = { ok: true; legs: TravelLeg[]; asOf: string } | { ok: false; problem: string | null };

/** How long the user needs to a member who shares their exact place. Never fails. */
export async function travelTimes(roomId: string, memberId: string): Promise<TravelResult> {
  try {
    const { data, error } = await supabase.functions.invoke<unknown>('travel-times', { body: { roomId, memberId } });
    if (error) return { ok: false, problem: await problemIn(error) };
    const answer = Object(data) as Record<string, unknown>;
    const legs = listOf(answer.legs).map(legOf);
    const asOf = timeTextOf(answer.asOf);
    const known = legs.filter((leg) => leg !== null);
    return known.length > 0 && asOf ? { ok: true, legs: known, asOf } : { ok: false, problem: 'no_route' };
  } catch (error) {
    report(error, 'travel.times');
    return { ok: false, problem: null };
  }
}

/** A refusal carries the answer. A phone has more than one class of these, so it is known by what it can do. */
async function problemIn({ context }: { context?: Partial<Response> }): Promise<string | null> {
  const body: unknown = await context?.json?.().catch(() => null);
  return textOf(Object(body).error);
}

function legOf(value: unknown): TravelLeg | null {
  const leg = Object(value) as Record<string, unknown>;
  const mode = oneOf(MODES, leg.mode);
  const metres = numberOf(leg.metres);
  const seconds = numberOf(leg.seconds);
  return mode && metres !== null && seconds !== null ? { mode, metres, seconds } : null;
}

export const orderedLegs = (legs: readonly TravelLeg[]): TravelLeg[] =>
  MODES.flatMap((mode) => legs.filter((leg) => leg.mode === mode));

/** A leg in words. */
export const legLine = ({ mode, metres, seconds }: TravelLeg) => ({
  mode: MODE_LABEL[mode],
  time: timeLine(seconds),
  distance: distanceText(metres),
});

function timeLine(seconds: number): string {
  const minutes = Math.max(1, Math.round(seconds / 60));
  if (minutes < 60) return `${minutes} min`;
  const hours = `${Math.floor(minutes / 60)} h`;
  return minutes % 60 ? `${hours} ${minutes % 60} min` : hours;
}

export const asOfLine = (asOf: string): string =>
  `From where you both were at ${clockOf(asOf)}. Bus and train times aren't available.`;

/** Why there are no travel times. */
export function travelProblem(problem: string | null, name: string): string {
  switch (problem) {
    case 'you_are_not_sharing':
      return 'Travel times need your Exact location on in this circle too.';
    case 'they_are_not_sharing':
      return `${name} isn't sharing their exact location here right now.`;
    case 'not_set_up':
      return "Travel times aren't set up yet.";
    case 'too_many':
      return 'That was a lot of asks. Try again in a few minutes.';
    case 'no_route':
      return 'No road or path joins you two on the map.';
    default:
      return "Couldn't get travel times. Try again.";
  }
}
