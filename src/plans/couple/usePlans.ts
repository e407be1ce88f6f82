import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { roomPlans } from '@/calls/callPlans';
import { readCoupleDates } from '@/couples/data/datesData';
import { readPlans } from '@/couples/data/plans';
import { useReading } from '@/rooms/useReading';
import { readAllEvents } from '../data/events';

const YEAR_MS = 366 * 86_400_000;
/** Both of the two plan at once, and nothing tells of what the other one does. */
const again = { againMs: 8_000 };
export const GONE = 'That plan is no longer here.';

/** Why a change to a plan was refused. */
export const planFailure = (failure: unknown, otherwise: string): string =>
  Object(failure).code === 'P0002' ? GONE : humanError(failure, otherwise);

/** All that stands on a couple's calendar. Each part is read by itself: one that fails doesn't hide the others. */
export function usePlans(roomId: string) {
  const [error, setError] = useFailure();
  const [note, setNote] = useState<string | null>(null);
  const plans = useReading(() => readPlans(roomId), 'couples.plans.read', again);
  const calls = useReading(() => roomPlans(roomId), 'couples.plans.calls', again);
  const events = useReading(() => readAllEvents(roomId, new Date(Date.now() - YEAR_MS)), 'couples.plans.events', again);
  const dates = useReading(() => readCoupleDates(roomId), 'couples.plans.dates');

  const load = () => void Promise.all([plans.load(), calls.load(), events.load()]);

  /** Makes a change, which may answer something to say of it, and reads everything again. Answers whether it was stored. */
  async function act(where: string, change: () => Promise<string | null | void>): Promise<boolean> {
    setError(null);
    setNote(null);
    try {
      setNote((await change()) ?? null);
      return true;
    } catch (failure) {
      report(failure, where);
      setError(planFailure(failure, "That change didn't save. Try again."));
      return false;
    } finally {
      load();
    }
  }

  return {
    plans: plans.answer ?? [],
    calls: calls.answer ?? [],
    events: events.answer ?? [],
    dates: dates.answer ?? [],
    loading: !plans.answer && !plans.error,
    error:
      error ??
      (plans.error && !plans.answer ? humanError(plans.error, "We couldn't load your plans. Try again.") : null),
    note,
    load,
    act,
  };
}
