import { router } from 'expo-router';
import { useBack } from '@/ui/back';

/** Goes back. A screen that was opened by its address leads to what its circle shares. */
export function useLeave(): () => void {
  const back = useBack();
  return () => (back.show ? back.go() : router.replace('/shared'));
}
