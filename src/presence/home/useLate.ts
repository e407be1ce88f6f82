import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useInTime } from '@/ui/useInTime';

const PROMPT_MS = 300;

/**
 * Tells what a late first answer has found: a note on it would push away what people are about to press, and waits for the
 * next visit. What is found later is news, and shows.
 */
export function useLate(isRead: boolean, found: readonly string[]): (what: string) => boolean {
  const standing = useInTime(isRead, PROMPT_MS);
  const [late, setLate] = useState<readonly string[] | null>(null);
  if (standing === 'late' && isRead && !late) setLate(found);
  useFocusEffect(useCallback(() => () => setLate(null), []));
  return (what) => late?.includes(what) ?? false;
}
