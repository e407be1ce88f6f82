/*
 * Settles which feeling to show from two sources: the one just picked here and the one in the
 * room's ledger. A pick shows once it is saved, until it ends or a later read of the ledger brings
 * a feeling. `pick` sends a new one and records it only on success, so a failure leaves the
 * display as it was.
 */
import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { endClock, timeOf } from '@/backend/models/time';
import { feelingUntil } from '@/presence/beacon/feelingEnd';
import { useLightTime } from '@/presence/beacon/useLightTime';
import { useLight } from '@/presence/LightContext';
import { type GlowKey, liveActivity, liveGlow } from '@/rooms/ledger/presence';
import { glowLabel } from '@/presence/presenceWords';
import { useLedger } from '@/rooms/ledger/useLedger';

/** Today's feeling as the user's first room knows it, and the way to another one. */
export function useFeeling(roomId: string | undefined) {
  const light = useLight();
  const { entries, readAt } = useLedger(roomId);
  const mine = entries.find(({ isSelf }) => isSelf);
  // `at` is the moment of saving, to be compared with the time of the ledger's last read.
  const [picked, setPicked] = useState<{ key: GlowKey; until: Date; at: number } | null>(null);
  const [busy, setBusy] = useState<GlowKey | null>(null);
  const [failed, setFailed] = useFailure();
  // The room may have heard of a later one since. It may also see none at all.
  const isOver = picked !== null && Boolean(mine?.glow) && (readAt ?? 0) > picked.at;
  // For a pick saved at 100, a read at 90 leaves it standing; a read at 120 replaces it, but only
  // if that read contains a feeling.
  const last = isOver ? null : picked;
  // The end of whichever source counts, handed to `useLightTime` so that `now` can follow it.
  const end = last?.until.getTime() ?? (mine?.expiresAt ? timeOf(mine.expiresAt) : null);
  const now = useLightTime(end);
  // A pick whose end has been reached no longer counts, and the ledger's feeling takes over.
  const chosen = last && last.until.getTime() > now ? last : null;
  const current = chosen?.key ?? (mine ? liveGlow(mine, now) : null);
  const until = chosen?.until.toISOString() ?? mine?.expiresAt;

  async function pick(key: GlowKey) {
    // One change at a time: presses during a save are ignored, not queued.
    if (busy !== null) return;
    setBusy(key);
    setFailed(null);
    const ends = feelingUntil('tonight', light.now());
    try {
      // Passes on the activity still running, so that it goes out together with the new feeling.
      await light.setFeeling(key, mine ? liveActivity(mine, now) : null, ends);
      setPicked({ key, until: ends, at: Date.now() });
    } catch (error) {
      report(error, 'you.feeling');
      setFailed(humanError(error, "Your feeling didn't save. Nothing changed. Try again."));
    }
    setBusy(null);
  }

  const line = light.isDark()
    ? 'Paused. Your feeling waits until you share again.'
    : current && until
      ? `${glowLabel(current)}, until ${endClock(until, now)}. Then it ends on its own.`
      : 'Your circles see it until midnight';
  return { current, busy, failed, line, pick };
}
