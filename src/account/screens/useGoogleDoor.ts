import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { useBusy } from '@/ui/useBusy';
import { useAuth } from '../AuthContext';

/** The way in with a Google account. Whoever gets in is led on by the route guard. */
export function useGoogleDoor() {
  const { signInWithGoogle } = useAuth();
  const [error, setError] = useFailure();
  const { busy, press } = useBusy(async () => {
    setError(null);
    const result = await signInWithGoogle();
    if (!result.ok && !result.cancelled) setError(humanError(result, result.message));
  });
  return { busy, error, go: press };
}
