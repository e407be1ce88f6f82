import { useNavigationContainerRef, useRouter } from 'expo-router';
import { reported } from '@/backend/client/report';
import { wipeAfterSignOut } from './accountData';
import { useAuth } from './AuthContext';
import { SIGNED_OUT_ROUTES, startOver } from './journey';
import { useJourney } from './JourneyContext';

/** How screens sign out: leaves nothing of the account on the phone, and ends at the welcome screen. Never fails. */
export function useSignOut(): (options?: { accountGone?: boolean }) => Promise<void> {
  const { clearInvite } = useJourney();
  const { signOut } = useAuth();
  const router = useRouter();
  const navigation = useNavigationContainerRef();
  return async (options) => {
    await signOut(options).catch(reported('signOut'));
    clearInvite();
    await wipeAfterSignOut();
    // The route guard led away as soon as the session was gone. Whoever types an address by now is left in peace.
    const route = navigation.getCurrentRoute() as { name: string } | undefined;
    if (!SIGNED_OUT_ROUTES.has(`/${route?.name}`)) startOver(router, '/welcome');
  };
}
