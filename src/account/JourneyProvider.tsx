/*
 * Derives the journey anew at each render instead of holding it as state. Two stores, made once
 * per mounted provider, hold what it needs beyond the sign-in: effects start them, and their
 * changes draw the provider again.
 */
import { useEffect, useState, type ReactNode } from 'react';
import { useStore } from '@/store';
import { useAuth } from './AuthContext';
import { journeyOf } from './journey';
import { JourneyContext, type JourneyEvent } from './JourneyContext';
import { createJourneySteps, stepOf } from './journeySteps';
import { createPendingInvite } from './pendingInvite';

/** Knows where the user stands on the way home: from the sign-in, the stored step and the invite that waits. */
export function JourneyProvider({ children }: { children: ReactNode }) {
  const { status, session } = useAuth();
  const userId = session?.user.id ?? null;
  const [steps] = useState(createJourneySteps);
  const [pending] = useState(createPendingInvite);
  useEffect(() => pending.start(), [pending]);
  // What follow returns serves as the cleanup, so one user's step is let go before the next one's
  // is followed.
  useEffect(() => (userId ? steps.follow(userId) : undefined), [steps, userId]);

  // When the user changes, this runs before the effect above, with what was held for the user
  // before; so the id is passed along.
  const step = stepOf(useStore(steps.held), userId);
  const invite = useStore(pending.invite);
  const journey = journeyOf({ auth: status, step, invite });
  const advance = (event: JourneyEvent) => {
    if (userId) steps.advance(userId, event);
  };
  const value = { journey, advance, invite, keepInvite: pending.keep, clearInvite: pending.clear };
  return <JourneyContext value={value}>{children}</JourneyContext>;
}
