import { useGlobalSearchParams, usePathname, useRootNavigationState, useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';
import { useAuth } from './AuthContext';
import { decide, startOver } from './journey';
import { useJourney } from './JourneyContext';

/** Keeps everybody on the screens that are theirs. Draws nothing. */
export function RouteGuard() {
  const { journey, keepInvite } = useJourney();
  const router = useRouter();
  const path = usePathname();
  const { code } = useGlobalSearchParams();
  const isReady = Boolean(useRootNavigationState()?.key);
  const { to, keep } = decide(journey, path, typeof code === 'string' ? code : null);
  useEffect(() => {
    if (!isReady) return;
    if (keep) keepInvite(keep);
    if (to && to !== path) startOver(router, to);
  }, [isReady, to, keep, path, keepInvite, router]);

  // In a browser another window can sign one person out and the next one in before this one draws anything between.
  const { status, session } = useAuth();
  const userId = session?.user.id ?? null;
  const person = useRef(userId);
  useEffect(() => {
    if (userId === null && status !== 'signed-out') return;
    const isSomebodyElse = userId !== null && person.current !== null && userId !== person.current;
    person.current = userId;
    if (isSomebodyElse) startOver(router, '/'); // no screen may go on showing what it read for the last one
  }, [userId, status, router]);
  return null;
}
