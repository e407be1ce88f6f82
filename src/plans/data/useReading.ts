import { useFocusEffect } from 'expo-router';
import { useState } from 'react';
import { useStore } from '@/store';
import { createReading } from './reading';

/** What the backend answers, read for as long as the screen is on top. Whoever shows another room needs a key of its own. */
export function useReading<Answer>(read: () => Promise<Answer>, where: string, againMs?: number) {
  const [reading] = useState(() => createReading(read, where, againMs));
  useFocusEffect(reading.start);
  return { ...useStore(reading.state), load: reading.load, turns: reading.turns };
}
