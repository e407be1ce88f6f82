import * as SecureStore from 'expo-secure-store';
import { createTurns } from '@/turns';
import { createSeal } from './seal';
import type { Secrets } from './secrets.types';
import { storage } from './storage';

const access = { keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY };
const keystore = {
  read: (key: string) => SecureStore.getItemAsync(key, access),
  write: (key: string, text: string) => SecureStore.setItemAsync(key, text, access),
};

/**
 * The keystore can't list its keys, so each has a note in the storage for as long as there may be a secret. Some phones
 * refuse long texts: those stand in the note itself, sealed, and count before what the keystore has. A single write
 * then replaces the text before.
 */
const NOTE = 'velmora.stored.secret.';
const LONG = 1500;
const { seal, open } = createSeal('velmora.stored.key', keystore);
const inTurn = createTurns();

export const secrets: Secrets = {
  async read(key) {
    const sealed = await storage.read(NOTE + key);
    return sealed ? open(sealed) : keystore.read(key);
  },
  write: (key, text) =>
    inTurn(async () => {
      if (text.length > LONG) return storage.write(NOTE + key, await seal(text));
      const note = await storage.read(NOTE + key);
      if (note === null) await storage.write(NOTE + key, '');
      await keystore.write(key, text);
      if (note) await storage.write(NOTE + key, '');
    }),
  remove: (key) =>
    inTurn(async () => {
      await SecureStore.deleteItemAsync(key, access);
      await storage.remove(NOTE + key);
    }),
  keys: async () => (await storage.keys(NOTE)).map((note) => note.slice(NOTE.length)),
};
