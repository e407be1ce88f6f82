import { useEffect } from 'react';
import { useAuth } from '@/account/AuthContext';
import { eachTimeOnline } from '@/backend/client/online';
import { createOwnedStore, currentStay } from '@/backend/data/owner';
import { useStore } from '@/store';
import type { NotificationPrefs } from './notificationPrefs';
import { createPrefs } from './prefsStore';
import { readPrefs, writePrefs } from './readPrefs';
import { phoneTimeZone } from '@/backend/push/syncTimeZone';

/** One for all screens: what one of them has changed, another must not write back. */
const shared = createOwnedStore(() => {
  const { isHere } = currentStay();
  async function write(prefs: Partial<NotificationPrefs>) {
    if (!isHere()) throw new Error('Not signed in.'); // a change that has waited is not the next one's
    await writePrefs(prefs);
  }
  return createPrefs({ read: readPrefs, write, phoneTimeZone });
});

/** What may notify the user, read anew whenever a screen that shows it opens or the phone comes back online. */
export function useNotificationPrefs() {
  const isReady = useAuth().status === 'ready';
  const { prefs, status, ...actions } = useStore(shared);
  useEffect(() => {
    if (isReady) return eachTimeOnline(actions.reload);
  }, [isReady, actions.reload]);
  return { ...actions, prefs: useStore(prefs), ...useStore(status) };
}
