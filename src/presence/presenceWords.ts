import { labelIn } from '@/backend/models/fields';
import { type ExactFix, isLive } from '@/rooms/ledger/exactFix';
import {
  type ActivityKey,
  type BatteryMode,
  GLOW_LABEL,
  isDarkAt,
  isStale,
  liveActivity,
  liveGlow,
  type PresenceEntry,
  rowState,
  showsBattery,
} from '@/rooms/ledger/presence';
import { endClock, stampOf } from '@/backend/models/time';

/** What each activity reads, and what joins a place to it. */
const SENTENCES: Record<ActivityKey, { alone: string; joint: ', ' | ' in ' }> = {
  working: { alone: 'Working', joint: ', ' },
  commuting: { alone: 'Travelling', joint: ', ' },
  gym: { alone: 'At the gym', joint: ' in ' },
  eating: { alone: 'Eating', joint: ', ' },
  resting: { alone: 'Resting', joint: ' in ' },
  out: { alone: 'Out', joint: ' in ' },
};

const NO_PLACE = 'Not sharing their place here';

export const glowLabel = (glow: string): string => labelIn(GLOW_LABEL, glow);

type Described = PresenceEntry & { exact?: ExactFix | null };

/** What a member is up to, as far as they share it; in the past tense when the news is old. */
export function describePresence(entry: Described, now = Date.now(), { past = false } = {}): string {
  if (entry.darkUntil && isDarkAt(entry.darkUntil, now)) return `Paused until ${endClock(entry.darkUntil, now)}`;
  if (rowState(entry, now) === 'silent') return entry.isSelf ? 'Set your feeling' : 'No update yet';
  const sentence = sentenceOf(entry, now);
  if (!past || sentence === NO_PLACE) return sentence;
  return `Was ${sentence.charAt(0).toLowerCase()}${sentence.slice(1)}`;
}

function sentenceOf(entry: Described, now: number): string {
  const { placeLabel: place, placeKind, geohash6, exact } = entry;
  const activity = liveActivity(entry, now);
  const isSaved = placeKind === 'saved_place';
  if (!activity && place) return `${isSaved ? 'At' : 'In'} ${place}`;
  // A place may have no name.
  if (!activity) return geohash6 || (exact && isLive(exact, now)) ? 'Sharing their place' : NO_PLACE;
  if (place && isSaved) return `${place}, ${activity}`;
  const { alone, joint } = SENTENCES[activity];
  if (!place) return alone;
  return alone + joint + (joint === ', ' && /^the /i.test(place) ? `on ${place}` : place);
}

/** A member's row as it is spoken. Distance and age come as `formatDistance` and `formatAge` put them. */
export function rowAccessibilityLabel(
  entry: PresenceEntry,
  distance: string | null | undefined,
  age: string | null | undefined,
  now = Date.now(),
  batteryMode: BatteryMode = 'always',
): string {
  const { capturedAt, batteryPct } = entry;
  const isDark = isDarkAt(entry.darkUntil, now);
  const isPast = !isDark && isStale(capturedAt, now);
  const glow = liveGlow(entry, now);
  const parts = [entry.isSelf ? 'You' : entry.displayName];
  if (glow && !isDark) parts.push(glowLabel(glow));
  parts.push(describePresence(entry, now, { past: isPast }));
  if (distance) parts.push(distance === 'nearby' ? distance : `${distance} away`);
  if (isPast && capturedAt) parts.push(`last update ${stampOf(capturedAt, now)}`);
  else if (age) parts.push(age === 'now' ? 'just now' : `${age} ago`);
  if (showsBattery(batteryPct, batteryMode)) {
    parts.push(`battery ${batteryPct} percent${batteryMode === 'low' ? ', low battery' : ''}`);
  }
  return parts.join(', ');
}

/** Distance in words. Steps widen with distance, because a shared place is only a coarse cell. */
export function formatDistance(metres: number | null, isNearby = false): string | null {
  if (metres === null) return null;
  if (isNearby || metres < 250) return 'nearby';
  const km = metres / 1000;
  if (km < 2) return `${(Math.round(km * 2) / 2).toFixed(1)} km`;
  return km <= 20 ? `${Math.round(km)} km` : `${Math.round(km / 5) * 5} km`;
}
