import { lazy, Suspense, useSyncExternalStore } from 'react';
import { updates } from '@/platform/updates';

const Ready = lazy(async () => ({ default: (await import('./UpdateReady')).UpdateReady }));

/** Says on the home tab that a new version is ready. */
export function UpdateNote() {
  const isPending = useSyncExternalStore(updates.onPending, updates.isPending);
  if (!isPending) return null;
  return (
    <Suspense>
      <Ready />
    </Suspense>
  );
}
