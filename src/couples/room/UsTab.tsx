/*
 * Shows a waiting screen until the lazily loaded `UsRoom` can be rendered.
 */
import { Suspense } from 'react';
import { Waiting } from '@/ui/routeStates';
import { UsRoom } from './lazyUsRoom';

export function UsTab() {
  return (
    <Suspense fallback={<Waiting title="Couples" label="Loading your couples room" />}>
      <UsRoom />
    </Suspense>
  );
}
