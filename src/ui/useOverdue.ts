import { useEffect, useState } from 'react';

/** Turns true after so many ms: whoever waits for an answer until then goes on without it. */
export function useOverdue(ms: number): boolean {
  const [isOverdue, setOverdue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setOverdue, ms, true);
    return () => clearTimeout(timer);
  }, [ms]);
  return isOverdue;
}
