import { fieldsOf, listOf, oneOf } from '@/backend/models/fields';
import { type AudioRoute, ROUTE_ORDER, type RouteStatus } from '@/platform/sound/audioRoutes';

/** For this long after the user has chosen, a headset that appears isn't taken. */
const CHOICE_HOLD_MS = 5_000;
/** A headset that was gone for less than this has only lost its connection for a moment. */
const BLIP_MS = 3_000;

const HEADSETS = ['bluetooth', 'wired'] as const;

/** Reads what the phone's telecom service says of a call's sound. */
export function parseTelecomAudio(report: unknown): RouteStatus {
  const { route, routes } = fieldsOf(report);
  const selected = oneOf(ROUTE_ORDER, route);
  const words = listOf(routes);
  return { routes: ROUTE_ORDER.filter((known) => known === selected || words.includes(known)), selected };
}

/** The route that only the user hears, as far as there is one. */
export const privateRoute = (routes: readonly AudioRoute[]): AudioRoute =>
  ROUTE_ORDER.find((route) => route !== 'speaker' && routes.includes(route)) ?? 'speaker';

export type RouteContext = {
  now: number;
  /** When the user last chose a route. */
  chosenAt: number | null;
  /** When each route was last seen to vanish. */
  vanishedAt: ReadonlyMap<AudioRoute, number>;
  /** The route that vanished while the call was on it. */
  lost: AudioRoute | null;
};

/** Where the sound should move now that other devices are there; null when it stays. */
export function routeAfterChange(
  before: readonly AudioRoute[],
  after: readonly AudioRoute[],
  current: AudioRoute | null,
  { now, chosenAt, vanishedAt, lost }: RouteContext,
): AudioRoute | null {
  const newcomer = HEADSETS.find((route) => after.includes(route) && !before.includes(route));
  if (newcomer) {
    if (newcomer === current) return null;
    if (newcomer === lost) return newcomer;
    const wasJustChosen = chosenAt !== null && now - chosenAt < CHOICE_HOLD_MS;
    const hasBlinked = now - (vanishedAt.get(newcomer) ?? -Infinity) < BLIP_MS;
    return wasJustChosen || hasBlinked ? null : newcomer;
  }
  if (!current || after.includes(current)) return null;
  const fallback = current === 'speaker' ? 'speaker' : privateRoute(after);
  return after.includes(fallback) && fallback !== current ? fallback : null;
}
