import * as SecureStore from 'expo-secure-store';
import { createTurns } from '@/turns';
import type { Secrets } from './secrets.types';
import { storage } from './storage';

const access = { keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY };

/** The keystore can't list its keys, so each has a note among the other texts, for as long as there may be a secret. */
const NOTE = 'velmora.stored.secret.';
const inTurn = createTurns();

export const secrets: Secrets = {
  read: (key) => SecureStore.getItemAsync(key, access),
  write: (key, text) =>
    inTurn(async () => {
      await storage.write(NOTE + key, '');
      await SecureStore.setItemAsync(key, text, access);
    }),
  remove: (key) =>
    inTurn(async () => {
      await SecureStore.deleteItemAsync(key, access);
      await storage.remove(NOTE + key);
    }),
  keys: async () => (await storage.keys(NOTE)).map((note) => note.slice(NOTE.length)),
};
