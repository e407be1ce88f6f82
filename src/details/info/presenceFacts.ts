import { endClock, formatAge } from '@/backend/models/time';
import { isDarkAt, liveGlow } from '@/rooms/ledger/presence';
import { formatDistance, glowLabel } from '@/presence/presenceWords';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import type { Room } from '@/rooms/room';

type PresenceFacts = {
  /** They have paused. */
  dim: boolean;
  feeling: string | null;
  feelingLabel: string | null;
  /** What stands under their name, after the feeling. */
  rest: string | null;
  /** Where they are, or why that is not told for now. */
  place?: string;
  /** `place` says where they are. */
  isPlaceKnown: boolean;
  /** In a sentence, why there is no place. */
  noPlace?: string;
};

/** How somebody is, as the info about them tells it. */
export function presenceFacts(
  entry: LedgerEntry | undefined,
  name: string,
  room: Pick<Room, 'kind' | 'name'>,
  { now, isLoading }: { now: number; isLoading: boolean },
): PresenceFacts {
  const none = { dim: false, feeling: null, feelingLabel: null, rest: null, isPlaceKnown: false };
  if (!entry) return isLoading ? { ...none, place: '…' } : none;
  const { darkUntil, placeLabel, capturedAt, distanceMetres } = entry;
  if (darkUntil !== null && isDarkAt(darkUntil, now)) {
    const paused = `Paused until ${endClock(darkUntil, now)}`;
    return { ...none, dim: true, rest: paused, place: paused };
  }
  const feeling = liveGlow(entry, now);
  return {
    dim: false,
    feeling,
    feelingLabel: feeling && glowLabel(feeling),
    rest: [placeLabel, formatDistance(distanceMetres)].filter(Boolean).join(' · ') || null,
    ...(placeLabel
      ? { place: placeSince(placeLabel, capturedAt, now), isPlaceKnown: true }
      : { noPlace: placeMissing(entry, name, room), isPlaceKnown: false }),
  };
}

function placeSince(place: string, capturedAt: string | null, now: number): string {
  const age = formatAge(capturedAt, now);
  if (age === null) return place;
  return `${place} · ${age === 'now' ? 'just now' : `${age} ago`}`;
}

function placeMissing({ shares }: LedgerEntry, name: string, room: Pick<Room, 'kind' | 'name'>): string {
  if (shares?.place !== false) return 'No place update yet'; // also while it is not known
  return `${name} isn't sharing place with ${room.kind === 'direct' ? 'you' : room.name}`;
}
