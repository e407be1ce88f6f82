import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useBusy } from '@/ui/useBusy';
import { useAuth } from '../AuthContext';

/** The way in with a Google account. Whoever gets in is led on by the route guard. */
export function useGoogleDoor() {
  const { signInWithGoogle } = useAuth();
  const [error, setError] = useState<string | null>(null);
  const { busy, press } = useBusy(async () => {
    setError(null);
    const result = await signInWithGoogle();
    if (!result.ok && !result.cancelled) setError(humanError(result, result.message));
  });
  return { busy, error, go: press };
}
