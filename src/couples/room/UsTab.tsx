import { lazy, Suspense } from 'react';
import { Waiting } from '@/ui/routeStates';

/** The couple's room is a file of its own, for the tabs load with every start. */
const UsRoom = lazy(async () => ({ default: (await import('./UsRoom')).UsRoom }));

export function UsTab() {
  return (
    <Suspense fallback={<Waiting title="Couples" label="Loading your couples room" />}>
      <UsRoom />
    </Suspense>
  );
}
