import { stampOf } from '@/backend/models/time';
import { formatDistance } from '@/presence/presenceWords';
import { isStale, type PresenceEntry, rowState } from '@/rooms/ledger/presence';

/** How the partner is, in one short line under the room's title. Without an entry it is the name alone. */
export function partnerLine(entry: PresenceEntry | null | undefined, name: string, now = Date.now()): string {
  if (!entry) return name;
  if (rowState(entry, now) === 'dark') return `${name} · Paused`;
  const { placeLabel, distanceMetres, batteryPct, capturedAt } = entry;
  return [
    name,
    placeLabel,
    formatDistance(distanceMetres),
    batteryPct === null ? null : `${batteryPct}%`,
    capturedAt !== null && isStale(capturedAt, now) ? stampOf(capturedAt, now) : null,
  ]
    .filter(Boolean)
    .join(' · ');
}
