import { useEffect, useState } from 'react';
import { updates } from '@/platform/background/updates';
import { useLoaded } from '@/ui/parts/useLoaded';

const load = async () => ({ default: (await import('./UpdateKeeper')).UpdateKeeper });

/** The first screen goes first: for ten minutes there is nothing to look for. */
const LATER_MS = 5_000;

/** Fetches new versions of the app, and starts them when nobody is in the middle of something. */
export function UpdateSync() {
  const [isWanted, setWanted] = useState(false);
  useEffect(() => {
    if (!updates.isEnabled) return;
    const later = setTimeout(() => setWanted(true), LATER_MS);
    return () => clearTimeout(later);
  }, []);
  return useLoaded(load, isWanted, {});
}
