import { useEffect, useState } from 'react';
import { useAwake } from '@/design/motion/useAwake';
import { useStore } from '@/store';
import { createReading, type ReadingOptions } from './reading';

/**
 * What the backend answers, read whenever the screen comes to the front and for as long as it stays there: one that was
 * open overnight shows today. Whoever shows another room needs a key of its own.
 */
export function useReading<Answer>(read: () => Promise<Answer>, where: string, options?: ReadingOptions<Answer>) {
  const [{ state, start, ...reading }] = useState(() => createReading(read, where, options));
  const isAwake = useAwake();
  useEffect(() => {
    if (isAwake) return start();
  }, [start, isAwake]);
  return { ...useStore(state), ...reading };
}
