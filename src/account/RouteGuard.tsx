import { useGlobalSearchParams, usePathname, useRootNavigationState, useRouter } from 'expo-router';
import { useEffect } from 'react';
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
  return null;
}
