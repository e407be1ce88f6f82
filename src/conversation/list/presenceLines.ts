import { endClock, formatAge } from '@/backend/models/time';
import { counted } from '@/counted';
import { formatDistance } from '@/presence/presenceWords';
import { isStale, type PresenceEntry, rowState } from '@/rooms/ledger/presence';

/** How somebody in a chat is doing, in a few words after their name. */
export function liveChipLine(entry: PresenceEntry, now: number): string {
  const { displayName: name, darkUntil, capturedAt, distanceMetres, geohash6, placeLabel } = entry;
  const state = rowState(entry, now);
  if (state === 'dark') return `${name} · paused until ${endClock(darkUntil ?? '', now)}`;
  if (state === 'silent') return `${name} · no update yet`;
  const distance = formatDistance(distanceMetres);
  if (!distance && geohash6) return `${name} · ${placeLabel ?? 'sharing their place'}`; // the user shares none
  if (!distance) return `${name} · not sharing place here`;
  const age = isStale(capturedAt, now) ? formatAge(capturedAt, now) : null;
  return age ? `${name} · ${distance} · ${age} ago` : `${name} · ${distance}`;
}

export const circleKicker = (count: number): string => `Circle · ${counted(count, 'person', 'people')}`;

/** What somebody shares now, for the head of their info; null when it is nothing. */
export function contactSummary(entry: PresenceEntry, feeling: string | null, now: number): string | null {
  if (rowState(entry, now) === 'dark') return `Paused until ${endClock(entry.darkUntil ?? '', now)}`;
  const facts = [feeling && `Feeling ${feeling}`, entry.placeLabel, formatDistance(entry.distanceMetres)];
  return facts.filter(Boolean).join(' · ') || null;
}
