/*
 * Gives the shared reachability watch what expo-network knows of the phone's connection, now and
 * at each change.
 */
import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import type { Network } from './network.types';
import { watchReachability } from './reachability';

/**
 * False stays false: only a missing answer turns into null.
 */
const isConnected = async () => (await getNetworkStateAsync()).isConnected ?? null;

function onChange(listener: (connected: boolean | null) => void) {
  const subscription = addNetworkStateListener(({ isConnected: connected }) => listener(connected ?? null));
  return () => subscription.remove();
}

export const network: Network = {
  isConnected,
  watch: (probe, listener) => watchReachability({ isConnected, onChange }, probe, listener),
};
