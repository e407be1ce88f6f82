/*
 * Ties the account session to the actual auth client, profile storage, push registration and phone
 * events, then builds the actions on that same session. `createAccountSession` receives all of
 * these as functions, so what it works with is chosen here.
 */
import { onBackOnline } from '@/backend/client/online';
import { forgetSession, storedSession, supabase } from '@/backend/client/supabase';
import { notePhotoPaths } from '@/backend/media/personPhotos';
import { abandonThisPhone, registerThisPhone, retryPendingUnregister } from '@/backend/push/registration';
import { onFrontChange } from '@/platform/background/foreground';
import { keepTimeZone, syncTimeZone } from '@/backend/push/syncTimeZone';
import { onFirstScreen } from '@/firstScreen';
import { readAccount } from './accountRead';
import { createAccountSession } from './accountSession';
import { createAuthActions } from './authActions';
import { labelThisDevice } from './devices';
import { keepAccount, keptAccount } from './keptAccount';

const syncTimeZoneLater = () => void syncTimeZone();

/** The session of this app's own backend and phone, and what can be done with it. */
export function createAccount() {
  const session = createAccountSession({
    auth: supabase.auth,
    forgetSession,
    storedSession,
    readAccount,
    keptAccount,
    keepAccount,
    // Calls back when the connection returns and when the app comes to the front, not when it
    // leaves. Keeping the time zone has a listener of its own, and the release ends all three.
    onReturn(callback) {
      const releases = [
        onBackOnline(callback),
        onFrontChange((inFront) => inFront && callback()),
        onFrontChange((inFront) => inFront && keepTimeZone()),
      ];
      return () => releases.forEach((release) => release());
    },
    payDebts: retryPendingUnregister,
    // Nothing here is awaited, so the caller isn't held up. The time zone is handed to
    // `onFirstScreen` and not synced directly.
    register(userId) {
      void registerThisPhone(userId);
      onFirstScreen(syncTimeZoneLater);
      void labelThisDevice();
    },
    // Passes a record with a single entry, the photo path under the person's id.
    meet: (profile) => notePhotoPaths({ [profile.id]: profile.photo_path }),
    stopPushes: () => void abandonThisPhone(),
  });
  return { session, actions: createAuthActions(session) };
}
