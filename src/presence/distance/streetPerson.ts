import { endClock, stampOf } from '@/backend/models/time';
import type { ToneKey } from '@/backend/models/tone';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { isStale, liveGlow, rowState } from '@/rooms/ledger/presence';
import { glowLabel } from '../presenceWords';
import { bandKm, cellBearing } from './streetPlaces';

/** A member of a room as the street field shows them. */
export type StreetPerson = {
  id: string;
  userId: string | null;
  name: string;
  tone: ToneKey;
  /** Stands on the field, and not under it. */
  placed: boolean;
  paused?: boolean;
  /** Both are null off the field; people in one cell have no bearing either. */
  km: number | null;
  bearing: number | null;
  /** The word decides the colours, the label is read. */
  feeling: { word: string; label: string } | null;
  place: string | null;
  /** How they are, in a few words. */
  line: string;
  /** From when that is, once it is old. */
  when: string | null;
  stale: boolean;
  /** All of it, for where there is room. */
  sentence: string;
};

/** Phones know no name for some places. */
export const UNNAMED_AREA = 'Unnamed area';

/** `now` is in ms. */
export function streetPersonOf(entry: LedgerEntry, myCell: string | null, now: number): StreetPerson {
  const { memberId: id, userId, displayName: name, tone, capturedAt } = entry;
  const off = { placed: false, km: null, bearing: null, feeling: null, place: null, when: null, stale: false } as const;
  const state = rowState(entry, now);
  if (state === 'dark') {
    const until = `until ${endClock(entry.darkUntil ?? '', now)}`;
    const words = { line: `Paused ${until}`, sentence: `${name} is paused ${until}` };
    return { id, userId, name, tone: 'neutral', ...off, paused: true, ...words };
  }
  if (state === 'silent' || capturedAt === null) {
    return { id, userId, name, tone, ...off, line: 'No update yet', sentence: `No update from ${name} yet` };
  }

  const stale = isStale(capturedAt, now);
  const glow = stale ? null : liveGlow(entry, now);
  const place = entry.placeLabel?.trim() || null;
  const area = place ?? (entry.geohash6 ? UNNAMED_AREA : null);
  const km = myCell && entry.geohash6 ? bandKm(entry.distanceMetres) : null;
  const clock = stampOf(capturedAt, now);
  return {
    id,
    userId,
    name,
    tone,
    placed: km !== null,
    km,
    bearing: km === null ? null : cellBearing(myCell, entry.geohash6),
    feeling: glow && { word: glow, label: glowLabel(glow) },
    place,
    line: area ?? 'Not sharing place here',
    when: stale ? `Last update ${clock}` : null,
    stale,
    sentence: area ? `${name}: ${area}${stale ? `, last update ${clock}` : ''}` : `${name} isn't sharing place here`,
  };
}
