/*
 * Maps the app's updates onto expo-updates, whose latest context tells whether fetched scripts
 * wait.
 */
import * as Phone from 'expo-updates';
import type { Updates } from './updates.types';

export const updates: Updates = {
  isEnabled: Phone.isEnabled,
  check: async () => (await Phone.checkForUpdateAsync()).isAvailable,
  fetch: async () => void (await Phone.fetchUpdateAsync()),
  isPending: () => Phone.latestContext.isUpdatePending,
  onPending(listener) {
    // The library reports every change of its state, such as a check that starts. Only a flip
    // calls the listener: false, false, true makes one call.
    let was = Phone.latestContext.isUpdatePending;
    const subscription = Phone.addUpdatesStateChangeListener(({ context }) => {
      if (context.isUpdatePending !== was) {
        was = context.isUpdatePending;
        listener();
      }
    });
    return () => subscription.remove();
  },
  restart: () => Phone.reloadAsync(),
};
