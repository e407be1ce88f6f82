import { useSyncExternalStore } from 'react';
import type { Calls } from '@/calls/CallContext';

/** Whether a call runs, rings or is being answered. None does where nobody can call. */
export const isCallOn = (calls: Calls | null): boolean =>
  !!calls && [calls.state, calls.incoming, calls.answering].some((part) => part.get() !== null);

export function useCallOn(calls: Calls | null): boolean {
  return useSyncExternalStore(
    (tell) => {
      const ends = [calls?.state, calls?.incoming, calls?.answering].map((part) => part?.subscribe(tell));
      return () => ends.forEach((end) => end?.());
    },
    () => isCallOn(calls),
  );
}
