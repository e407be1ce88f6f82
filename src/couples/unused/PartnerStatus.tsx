/*
 * Turns a partner's ledger entry into the texts of a header strip. The component supplies the time
 * and `statusOf` derives every text from that one moment, so they agree with each other.
 */
import { stampOf } from '@/backend/models/time';
import { useTick } from '@/design/theme/useTick';
import { describePresence, formatDistance, glowLabel } from '@/presence/presenceWords';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { isStale, liveGlow, nextChange, rowState } from '@/rooms/ledger/presence';
import { StatusStrip } from '../kit/headers';

type Props = { entry: LedgerEntry | null | undefined; name: string; onPress?: () => void };

/** How the partner is, as a strip for a header. */
export function PartnerStatus({ entry, name, onPress }: Props) {
  // The entry's next change sets the tick, so the words don't outlast what they describe.
  const now = useTick(entry && nextChange([entry]));
  return <StatusStrip {...statusOf(entry, name, now)} onPress={onPress} />;
}

function statusOf(entry: LedgerEntry | null | undefined, name: string, now: number) {
  const state = entry ? rowState(entry, now) : 'silent';
  const isPast = !entry || isStale(entry.capturedAt, now);
  const strong = entry ? describePresence(entry, now, { past: isPast }) : 'No update yet';
  // A dark entry gives away no glow, time or distance; only `strong` still describes it.
  const seen = entry && state !== 'dark' ? entry : null;
  const glow = seen && liveGlow(seen, now);
  const details = [glow && glowLabel(glow), isPast && seen?.capturedAt && stampOf(seen.capturedAt, now)].filter(
    Boolean,
  );
  const distance = seen && formatDistance(seen.distanceMetres);
  // "nearby" has no space, so it becomes the figure and leaves the unit undefined. Without a
  // distance both are undefined.
  const [figure, unit] = distance?.split(' ') ?? [];
  const away = distance === 'nearby' ? distance : distance && `${distance} away`;
  return {
    lead: `${name} · `,
    strong,
    tail: details.length > 0 ? ` · ${details.join(' · ')}` : undefined,
    live: state === 'lit' && !isPast,
    figure,
    unit,
    label: [`${name}: ${strong}`, ...details, away].filter(Boolean).join(', '),
  };
}
