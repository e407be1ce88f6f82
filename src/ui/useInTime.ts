import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useOverdue } from './useOverdue';

type Standing = 'awaited' | 'in time' | 'late';

/**
 * Whether something has come while the rest still waited for it, for so many ms after the screen was first drawn. What was
 * late is there on the next visit.
 */
export function useInTime(isThere: boolean, ms: number): Standing {
  const isOverdue = useOverdue(ms);
  const [standing, setStanding] = useState<Standing>('awaited');
  if (standing === 'awaited' && (isThere || isOverdue)) setStanding(isThere ? 'in time' : 'late');
  useFocusEffect(useCallback(() => () => setStanding('awaited'), []));
  return standing;
}
