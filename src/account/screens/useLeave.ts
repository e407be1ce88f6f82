import { useRouter } from 'expo-router';

/** Goes back, or to the welcome screen when this one was opened by its address. */
export function useLeave(): () => void {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace('/welcome'));
}
