import * as SecureStore from 'expo-secure-store';
import type { Secrets } from './secrets.types';

const access = { keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY };

export const secrets: Secrets = {
  read: (key) => SecureStore.getItemAsync(key, access),
  write: (key, text) => SecureStore.setItemAsync(key, text, access),
  remove: (key) => SecureStore.deleteItemAsync(key, access),
};
