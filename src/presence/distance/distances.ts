/*
 * Sorts the entries of a room into people with a line about their place and people without one,
 * leaving out the user. An exact fix that is still live wins, then the area, and whoever has
 * neither goes to `unplaced`. The result holds finished text, so it ages: a caller has to run it
 * again with a later `now`.
 */
import { formatAge } from '@/backend/models/time';
import type { ToneKey } from '@/backend/models/tone';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { type ExactFix, formatExactDistance, isLive, movementLine, updatedLine } from '@/rooms/ledger/exactFix';
import { mapsUrl } from '../mapLinks';
import { metresBetween, type Point } from '@/rooms/ledger/motion';
import { formatDistance } from '../presenceWords';

type Person = { id: string; userId: string | null; name: string };

export type PlacedPerson = Person & {
  tone: ToneKey;
  line: string;
  /** How they move, while they share their exact place. */
  movement: string | null;
  /** Where exactly they are, in the maps service. */
  mapsUrl: string | null;
};

/** How far the others of a room are, as far as each of them shares that. `point` is where this phone is, `now` in ms. */
export function distancesIn(entries: readonly LedgerEntry[], point: Point | null, now: number) {
  const placed: PlacedPerson[] = [];
  const unplaced: Person[] = [];
  for (const entry of entries) {
    if (entry.isSelf) continue;
    const { memberId: id, userId, displayName: name, tone } = entry;
    const fix = liveFixOf(entry, now);
    // A fix that has run out isn't the end: the entry falls through to its area, giving for
    // example "Graça · 5m ago".
    if (fix) placed.push({ id, userId, name, tone, ...exactly(entry, fix, point, now) });
    else if (entry.geohash6) placed.push({ id, userId, name, tone, ...roughly(entry, now) });
    else unplaced.push({ id, userId, name });
  }
  return { placed, unplaced };
}

export const liveFixOf = ({ exact }: LedgerEntry, now: number): ExactFix | null =>
  exact && isLive(exact, now) ? exact : null;

function exactly({ displayName, placeLabel }: LedgerEntry, fix: ExactFix, point: Point | null, now: number) {
  // Without this phone's point there is nothing to measure from; the null goes on and the line
  // does without a distance.
  const distance = formatExactDistance(point && metresBetween(point, fix));
  return {
    line: joined(distance, placeLabel, updatedLine(fix.fixedAt, now)),
    movement: movementLine(displayName, fix, now),
    mapsUrl: mapsUrl(fix),
  };
}

function roughly({ distanceMetres, placeLabel, capturedAt }: LedgerEntry, now: number) {
  const age = formatAge(capturedAt, now);
  // "5m" becomes "5m ago", while "now" stays as it is and a missing age drops out in `joined`.
  const line = joined(formatDistance(distanceMetres), placeLabel, age === 'now' ? age : age && `${age} ago`);
  return { line, movement: null, mapsUrl: null };
}

const joined = (...parts: (string | null)[]) => parts.filter(Boolean).join(' · ');
