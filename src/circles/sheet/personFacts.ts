/*
 * Words what is known of a member, for the sentence, the head and the status rows. Everything is
 * worked out from a ledger entry and the `now` passed in, with no state kept here, so callers that
 * pass the same `now` get matching answers. The row functions return a Fact and go through the
 * possible reasons in a fixed order, in which a pause is named before a missing share. Distances
 * come from the live exact fix if there is one, and otherwise from the rough figure in the entry.
 */
import { clockOf, endClock, formatAge } from '@/backend/models/time';
import { formatExactDistance } from '@/rooms/ledger/exactFix';
import { metresBetween, type Point } from '@/rooms/ledger/motion';
import { liveFixOf } from '@/presence/distance/distances';
import {
  ACTIVITY_LABEL,
  feelingState,
  isExpired,
  isStale,
  liveActivity,
  type PresenceEntry,
  rowState,
} from '@/rooms/ledger/presence';
import { describePresence, formatDistance } from '@/presence/presenceWords';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';

/** What a row says. An absent one says why there is nothing to know. */
type Fact = { value: string; absent: boolean };

export const isDark = (entry: PresenceEntry, now: number): boolean => rowState(entry, now) === 'dark';

/** How they are, in the past tense when the news is old. */
export const presenceLine = (entry: LedgerEntry, now: number): string =>
  describePresence(entry, now, { past: isStale(entry.capturedAt, now) });

/** As in "2 km from you"; null when that can't be told. `point` is where this phone is. */
function distanceLine(entry: LedgerEntry, point: Point | null, now: number): string | null {
  // The exact distance doesn't depend on the age of the entry, so it can stand beside an old
  // place: "Was in Alfama, 870 m from you".
  const words = exactDistance(entry, point, now) ?? roughDistance(entry, now);
  return words === null || words === 'nearby' ? words : `${words} from you`;
}

export function exactDistance(entry: LedgerEntry, point: Point | null, now: number): string | null {
  const fix = isDark(entry, now) ? null : liveFixOf(entry, now);
  // Null unless both the fix and this phone's point are there.
  return formatExactDistance(fix && point && metresBetween(point, fix));
}

/**
 * Stale news gives no distance, since the member may have moved on. Exactly 0 metres is passed on
 * as being nearby; 2600 becomes "3 km".
 */
const roughDistance = ({ distanceMetres, capturedAt }: LedgerEntry, now: number): string | null =>
  isStale(capturedAt, now) ? null : formatDistance(distanceMetres, distanceMetres === 0);

/** All of it in a sentence or two. */
export function personSentence(entry: LedgerEntry, point: Point | null, now: number): string {
  // The filter drops a missing distance, so no comma is left hanging before the full stop.
  const presence = [presenceLine(entry, now), distanceLine(entry, point, now)].filter(Boolean).join(', ');
  return presence + endOf(entry, now);
}

function endOf(entry: LedgerEntry, now: number): string {
  const { displayName: name, expiresAt } = entry;
  // A pause has its own end time in the presence line, so the feeling's end is left out.
  if (expiresAt === null || isDark(entry, now)) return '.';
  if (!isExpired(entry, now)) return `. Their feeling ends at ${endClock(expiresAt, now)}.`;
  // Past its end, the feeling is mentioned only if feelingState calls it expired; somebody who
  // doesn't share feelings gets a plain full stop.
  return feelingState(entry, now) === 'expired' ? `. ${name}'s feeling ended at ${clockOf(expiresAt)}.` : '.';
}

export function placeFact(entry: LedgerEntry, now: number): Fact {
  const { placeLabel: place, shares, capturedAt } = entry;
  const age = formatAge(capturedAt, now);
  // "now" stands alone, while other ages get "ago": "Alfama · now", "Alfama · 5m ago". Without an
  // age only the place is left.
  if (place !== null) return known([place, age === 'now' ? age : age && `${age} ago`].filter(Boolean).join(' · '));
  return absent(pauseOf(entry, now) ?? (shares?.place ? 'No update yet' : notShared(entry)));
}

export function activityFact(entry: LedgerEntry, now: number): Fact {
  const { shares, expiresAt } = entry;
  const pause = pauseOf(entry, now);
  // liveActivity isn't asked during a pause, so the row gives the pause as its reason.
  const activity = pause === null ? liveActivity(entry, now) : null;
  if (activity !== null) return known(ACTIVITY_LABEL[activity]);
  if (pause !== null) return absent(pause);
  if (!shares?.activity) return absent(notShared(entry));
  // Reached only when activity is shared: either it has run out, with the time, or none was set.
  return absent(expiresAt !== null && isExpired(entry, now) ? `Ended at ${clockOf(expiresAt)}` : 'Not set');
}

export function batteryFact(entry: LedgerEntry, now: number): Fact {
  const { batteryPct, batteryMode, shares } = entry;
  // Compared with null because 0 is a real charge.
  if (batteryPct !== null) return known(`${batteryPct}%`);
  const pause = pauseOf(entry, now);
  if (pause !== null) return absent(pause);
  // Comes before the check of shares, so the low mode is explained and doesn't read as a missing
  // update.
  if (batteryMode === 'low') return absent('Shared only when low');
  return absent(shares?.battery ? 'No update yet' : notShared(entry));
}

const known = (value: string): Fact => ({ value, absent: false });
const absent = (value: string): Fact => ({ value, absent: true });

/**
 * Null also when the entry is dark but has no end time; callers then go on to their next reason.
 */
const pauseOf = (entry: LedgerEntry, now: number): string | null =>
  entry.darkUntil !== null && isDark(entry, now) ? `Paused until ${endClock(entry.darkUntil, now)}` : null;

const notShared = ({ displayName }: LedgerEntry): string => `${displayName} isn't sharing this with this circle`;
