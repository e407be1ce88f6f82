import { useSyncExternalStore } from 'react';
import { updates } from '@/platform/background/updates';
import { useLoaded } from '@/ui/parts/useLoaded';

const load = async () => ({ default: (await import('./UpdateReady')).UpdateReady });

/** Says on the home tab that a new version is ready. */
export function UpdateNote() {
  return useLoaded(load, useSyncExternalStore(updates.onPending, updates.isPending), {});
}
