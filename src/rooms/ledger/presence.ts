import { numberOf, oneOf, type RawAnswer, textOf, timeTextOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { type ToneKey, toneOf } from '@/backend/models/tone';

/** The feelings that people can choose, with the words for them. */
export const GLOW_LABEL = {
  steady: 'calm',
  wired: 'restless',
  tender: 'sensitive',
  low: 'low',
  flat: 'tired',
  buzzing: 'excited',
  frayed: 'stressed',
} as const;

export const ACTIVITY_LABEL = {
  working: 'Working',
  commuting: 'Travelling',
  gym: 'Gym',
  eating: 'Eating',
  resting: 'Resting',
  out: 'Out',
} as const;

export type GlowKey = keyof typeof GLOW_LABEL;
export type ActivityKey = keyof typeof ACTIVITY_LABEL;

const GLOWS = Object.keys(GLOW_LABEL) as GlowKey[];
export const ACTIVITIES = Object.keys(ACTIVITY_LABEL) as ActivityKey[];

/** When a member's battery is shown: never, always, or only under 20 %. */
export type BatteryMode = 'never' | 'always' | 'low';

/** One member's presence, as a room's ledger gives it. Times are the backend's texts. */
export type PresenceEntry = {
  memberId: string;
  displayName: string;
  tone: ToneKey;
  photoUri: string | null;
  glow: GlowKey | null;
  activity: ActivityKey | null;
  placeLabel: string | null;
  placeKind: string | null;
  /** A cell of about one kilometre, never a point. */
  geohash6: string | null;
  distanceMetres: number | null;
  batteryPct: number | null;
  /** None when the member never shared. */
  capturedAt: string | null;
  /** When feeling and activity end, or none when they stay. */
  expiresAt: string | null;
  darkUntil: string | null;
  isSelf: boolean;
};

/** A member's row at a glance: gone dark, never heard of, with a live feeling, or without one. */
export type RowState = 'dark' | 'silent' | 'lit' | 'faded';
export type FeelingState = 'lit' | 'unshared' | 'expired' | 'unset';

export const STALE_AFTER_MS = 7_200_000;
const LOW_BATTERY_PCT = 10;
export const BATTERY_SHOWN_PCT = 20;

/** A row of `constellation_ledger`. Without the user's own membership no entry is marked as theirs. */
export function toEntry(row: RawAnswer<'constellation_ledger'>, myMemberId: string | null): PresenceEntry {
  const distance = numberOf(row.distance_m);
  const battery = numberOf(row.battery_pct);
  return {
    memberId: textOf(row.member_id) ?? '',
    displayName: textOf(row.display_name, 100) ?? '',
    tone: toneOf(row.hex_tone),
    photoUri: textOf(row.photo_path),
    glow: oneOf(GLOWS, row.glow),
    activity: oneOf(ACTIVITIES, row.activity),
    placeLabel: textOf(row.place_label, 100),
    placeKind: textOf(row.place_kind, 100),
    geohash6: textOf(row.geohash6, 12),
    distanceMetres: distance !== null && distance >= 0 ? distance : null,
    batteryPct: battery !== null && battery >= 0 && battery <= 100 ? battery : null,
    capturedAt: timeTextOf(row.captured_at),
    expiresAt: timeTextOf(row.expires_at),
    darkUntil: timeTextOf(row.dark_until),
    isSelf: myMemberId !== null && row.member_id === myMemberId,
  };
}

export const isDarkAt = (darkUntil: string | null, now = Date.now()): boolean => timeOf(darkUntil) > now;

export const isExpired = ({ expiresAt }: PresenceEntry, now = Date.now()): boolean => timeOf(expiresAt) <= now;

export const liveGlow = (entry: PresenceEntry, now = Date.now()): GlowKey | null =>
  isExpired(entry, now) ? null : entry.glow;

export const liveActivity = (entry: PresenceEntry, now = Date.now()): ActivityKey | null =>
  isExpired(entry, now) ? null : entry.activity;

/** Whether a capture is too old to speak of in the present tense. One that never was is, too. */
export const isStale = (capturedAt: string | null, now = Date.now()): boolean =>
  capturedAt === null || now - timeOf(capturedAt) > STALE_AFTER_MS;

export function rowState(entry: PresenceEntry, now = Date.now()): RowState {
  if (isDarkAt(entry.darkUntil, now)) return 'dark';
  if (entry.capturedAt === null) return 'silent';
  return liveGlow(entry, now) ? 'lit' : 'faded';
}

export function feelingState(
  entry: PresenceEntry & { shares?: { glow: boolean } | null },
  now = Date.now(),
): FeelingState {
  if (liveGlow(entry, now)) return 'lit';
  if (entry.shares && !entry.shares.glow) return 'unshared';
  return isExpired(entry, now) ? 'expired' : 'unset';
}

/** The user's own pause isn't read from their row, which may be older than it. */
const isPaused = (entry: PresenceEntry, now: number, iAmPaused: boolean): boolean =>
  entry.isSelf ? iAmPaused : isDarkAt(entry.darkUntil, now);

export function isSharingNow(entry: PresenceEntry, now = Date.now(), iAmPaused = false): boolean {
  if (isPaused(entry, now, iAmPaused) || isStale(entry.capturedAt, now)) return false;
  return Boolean(liveGlow(entry, now) || liveActivity(entry, now) || entry.placeLabel) || entry.batteryPct !== null;
}

export function sharingCounts(entries: readonly PresenceEntry[], now = Date.now(), iAmPaused = false) {
  return {
    sharing: entries.filter((entry) => isSharingNow(entry, now, iAmPaused)).length,
    paused: entries.filter((entry) => isPaused(entry, now, iAmPaused)).length,
  };
}

/** When somebody else was last heard of. */
export function newestLight(entries: readonly PresenceEntry[], now = Date.now()): string | null {
  let newest: string | null = null;
  for (const { isSelf, capturedAt, darkUntil } of entries) {
    if (isSelf || isDarkAt(darkUntil, now)) continue;
    if (newest === null || timeOf(capturedAt) > timeOf(newest)) newest = capturedAt;
  }
  return newest;
}

export function skyIsStale(entries: readonly PresenceEntry[], now = Date.now()): boolean {
  const newest = newestLight(entries, now);
  return newest !== null && isStale(newest, now);
}

/** When any of this reads differently next, in milliseconds. Screens draw themselves again then. */
export function nextChange(
  entries: readonly PresenceEntry[],
  now = Date.now(),
  others: readonly (string | null | undefined)[] = [],
): number | null {
  const instants = entries.flatMap(({ expiresAt, darkUntil, capturedAt }) => [
    timeOf(expiresAt),
    timeOf(darkUntil),
    timeOf(capturedAt) + STALE_AFTER_MS,
  ]);
  const ahead = [...instants, ...others.map(timeOf)].filter((instant) => instant > now);
  return ahead.length > 0 ? Math.min(...ahead) : null;
}

export function showsBattery(pct: number | null, mode: BatteryMode): boolean {
  if (pct === null || mode === 'never') return false;
  return mode === 'always' || pct < BATTERY_SHOWN_PCT;
}

/** Whether to warn that a member's phone is about to go off. */
export const isLowBattery = ({ batteryPct, capturedAt, darkUntil }: PresenceEntry, now = Date.now()): boolean =>
  batteryPct !== null && batteryPct <= LOW_BATTERY_PCT && !isStale(capturedAt, now) && !isDarkAt(darkUntil, now);

export function batteryModeOf(isShared: boolean, onlyWhenLow: boolean): BatteryMode {
  if (!isShared) return 'never';
  return onlyWhenLow ? 'low' : 'always';
}
