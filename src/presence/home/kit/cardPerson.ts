import { clockOf, endClock, formatAge, stampOf } from '@/backend/models/time';
import type { ToneKey } from '@/backend/models/tone';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { isLive } from '@/rooms/ledger/exactFix';
import { metresBetween, type Point } from '@/rooms/ledger/motion';
import { BATTERY_SHOWN_PCT, type GlowKey, isDarkAt, isStale, liveGlow, showsBattery } from '@/rooms/ledger/presence';
import { describePresence, formatDistance, glowLabel } from '../../presenceWords';
import { type HomeDistance, sayDistance } from './heroWords';

/** Somebody as the cards address them. `id` is their membership. */
type Somebody = { id: string; userId: string | null; name: string; tone: ToneKey };

export type CardBattery = { level: number; pct: number; low: boolean; label: string };

/** What a person's card shows: that they have paused, or what they share. */
export type CardPerson = Somebody &
  (
    | { paused: string }
    | {
        paused?: undefined;
        feeling: { word: GlowKey; label: string } | null;
        line: string;
        when: string | null;
        /** How far away they are or, when the news is old, the time of day that it is from. */
        figure: { value: string; unit: 'm' | 'km' | null } | null;
        battery: CardBattery | null;
        live: boolean;
      }
  );

/** Somebody of whom nothing is known yet. */
export const bareCard = (person: Somebody): CardPerson => ({
  ...person,
  feeling: null,
  line: '',
  when: null,
  figure: null,
  battery: null,
  live: false,
});

/** How far the member is from the user's own point or, where that can't be told, from the user's cell. */
export function distanceOf(entry: LedgerEntry, now: number, point: Point | null): HomeDistance | null {
  if (isDarkAt(entry.darkUntil, now) || isStale(entry.capturedAt, now)) return null;
  if (entry.exact && point && isLive(entry.exact, now)) {
    return { kind: 'exact', metres: metresBetween(point, entry.exact) };
  }
  const label = formatDistance(entry.distanceMetres, entry.distanceMetres === 0);
  return label === null ? null : { kind: 'band', label };
}

type Options = {
  /** As it was measured. Without it the card tells the way between cells. */
  distance?: HomeDistance | null;
  /** Tells exact distances in metres, however long. */
  metres?: boolean;
  battery?: boolean;
  offline?: boolean;
};

export function cardOf(entry: LedgerEntry, now: number, options: Options = {}): CardPerson {
  const { capturedAt, darkUntil, displayName: name, tone, userId, memberId: id } = entry;
  const { distance = distanceOf(entry, now, null), metres = true, battery = true, offline = false } = options;
  if (darkUntil && isDarkAt(darkUntil, now)) {
    return { id, userId, name, tone: 'neutral', paused: `Location paused · back at ${endClock(darkUntil, now)}` };
  }
  const past = isStale(capturedAt, now);
  const feeling = liveGlow(entry, now);
  const age = past ? null : formatAge(capturedAt, now);
  const far = distance && sayDistance(distance, metres);
  return {
    id,
    userId,
    name,
    tone,
    feeling: feeling && { word: feeling, label: glowLabel(feeling) },
    line: describePresence(entry, now, { past }),
    when: age === null || age === 'now' ? age : `${age} ago`,
    figure: past && capturedAt ? lastSeen(capturedAt, now) : offline && far ? { ...far, value: `~${far.value}` } : far,
    battery: battery && !past ? batteryOf(entry) : null,
    live: feeling !== null && !past,
  };
}

/** The time of day, which would mislead from the next day on. */
function lastSeen(capturedAt: string, now: number) {
  const clock = clockOf(capturedAt);
  return { value: stampOf(capturedAt, now) === clock ? clock : `${formatAge(capturedAt, now)} ago`, unit: null };
}

function batteryOf({ batteryPct: pct, batteryMode = 'always' }: LedgerEntry): CardBattery | null {
  if (pct === null || !showsBattery(pct, batteryMode)) return null;
  return { level: pct / 100, pct, low: pct < BATTERY_SHOWN_PCT, label: `${pct}% battery` };
}
