/*
 * Feeds the shared reachability watch from `navigator.onLine` and the window's two connection
 * events.
 */
import type { Network } from './network.types';
import { watchReachability } from './reachability';

const isConnected = async () => navigator.onLine;

function onChange(listener: (connected: boolean) => void) {
  // One function serves both events and their removal, which finds a listener only by identity.
  const changed = () => listener(navigator.onLine);
  addEventListener('online', changed);
  addEventListener('offline', changed);
  return () => {
    removeEventListener('online', changed);
    removeEventListener('offline', changed);
  };
}

export const network: Network = {
  isConnected,
  watch: (probe, listener) => watchReachability({ isConnected, onChange }, probe, listener),
};
