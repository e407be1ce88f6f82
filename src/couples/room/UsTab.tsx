import { Suspense } from 'react';
import { lazyPart } from '@/ui/parts/lazyPart';
import { Waiting } from '@/ui/routeStates';

/** The couple's room is a file of its own, for the tabs load with every start. */
const UsRoom = lazyPart(async () => ({ default: (await import('./UsRoom')).UsRoom }));

export function UsTab() {
  return (
    <Suspense fallback={<Waiting title="Couples" label="Loading your couples room" />}>
      <UsRoom />
    </Suspense>
  );
}
