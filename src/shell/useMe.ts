import { useAuth } from '@/account/AuthContext';
import { useMyLetter } from '@/account/useMyLetter';

/** The signed-in user, as the bar shows them. During a recovery there is a session, but nobody is in. */
export function useMe() {
  const { status, session } = useAuth();
  return { userId: (status === 'ready' && session?.user.id) || null, letter: useMyLetter() };
}
