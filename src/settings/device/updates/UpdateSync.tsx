import { lazy, Suspense } from 'react';
import { useJourney } from '@/account/JourneyContext';
import { updates } from '@/platform/updates';

const Keeper = lazy(async () => ({ default: (await import('./UpdateKeeper')).UpdateKeeper }));

/** Fetches new versions of the app, and starts them when nobody is in the middle of something. */
export function UpdateSync() {
  const isStarting = useJourney().journey.kind === 'booting'; // the first screen goes first
  if (!updates.isEnabled || isStarting) return null;
  return (
    <Suspense>
      <Keeper />
    </Suspense>
  );
}
