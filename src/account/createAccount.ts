import { forgetSession, supabase } from '@/backend/client/supabase';
import { notePhotoPaths } from '@/backend/media/personPhotos';
import { abandonThisPhone, registerThisPhone, retryPendingUnregister } from '@/backend/push/registration';
import { syncTimeZone } from '@/settings/notifications/syncTimeZone';
import { readAccount } from './accountRead';
import { createAccountSession } from './accountSession';
import { createAuthActions } from './authActions';
import { labelThisDevice } from './devices';

/** The session of this app's own backend and phone, and what can be done with it. */
export function createAccount() {
  const session = createAccountSession({
    auth: supabase.auth,
    forgetSession,
    readAccount,
    payDebts: retryPendingUnregister,
    register(userId) {
      void registerThisPhone(userId);
      void syncTimeZone();
      void labelThisDevice();
    },
    meet: (profile) => notePhotoPaths({ [profile.id]: profile.photo_path }),
    stopPushes: () => void abandonThisPhone(),
  });
  return { session, actions: createAuthActions(session) };
}
