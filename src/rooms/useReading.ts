import { useEffect, useState } from 'react';
import { useAwake } from '@/design/motion/useAwake';
import { useStore } from '@/store';
import { createReading, type Reading, type ReadingOptions } from './reading';

/**
 * What the backend answers, read whenever the screen comes to the front and for as long as it stays there: one that was
 * open overnight shows today. Whoever shows another room needs a key of its own.
 */
export function useReading<Answer>(read: () => Promise<Answer>, where: string, options?: ReadingOptions<Answer>) {
  const [reading] = useState(() => createReading(read, where, options));
  return useKeptReading(reading);
}

/** The same of a reading that stays when its screen goes: the next one shows at once what it has. */
export function useKeptReading<Answer>({ state, start, ...reading }: Reading<Answer>) {
  const isAwake = useAwake();
  useEffect(() => {
    if (isAwake) return start();
  }, [start, isAwake]);
  return { ...useStore(state), ...reading };
}
