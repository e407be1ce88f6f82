import { useEffect, useRef } from 'react';
import { startArrivals } from './arrivals';

/** Lets pushes show while the app is in front, for as long as the component is shown. `busy` means a call or a ring. */
export function useArrivalHaptics(me: string | null, busy: boolean): void {
  const now = useRef({ me, busy });
  useEffect(() => {
    now.current = { me, busy };
  }, [me, busy]);
  useEffect(() => startArrivals(() => now.current), []);
}
