import { useEffect } from 'react';
import { useAuth } from '@/account/AuthContext';
import { createOwnedStore } from '@/backend/data/owner';
import { useStore } from '@/store';
import { createPrefs } from './prefsStore';
import { readPrefs, writePrefs } from './readPrefs';
import { phoneTimeZone } from './syncTimeZone';

/** One for all screens: what one of them has changed, another must not write back. */
const shared = createOwnedStore(() => createPrefs({ read: readPrefs, write: writePrefs, phoneTimeZone }));

/** What may notify the user, read anew whenever a screen that shows it opens. */
export function useNotificationPrefs() {
  const isReady = useAuth().status === 'ready';
  const { prefs, status, ...actions } = useStore(shared);
  useEffect(() => {
    if (isReady) void actions.reload();
  }, [isReady, actions.reload]);
  return { ...actions, prefs: useStore(prefs), ...useStore(status) };
}
