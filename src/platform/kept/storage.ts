import store from 'expo-sqlite/kv-store';
import type { KeyValueStorage } from './storage.types';

export const storage: KeyValueStorage = {
  read: (key) => store.getItem(key),
  readMany: async (keys) => (await store.multiGet([...keys])).map(([, text]) => text),
  write: (key, text) => store.setItem(key, text),
  keys: async (prefix) => (await store.getAllKeys()).filter((key) => key.startsWith(prefix)),
  // The library's own bulk removal locks the store, and a text written meanwhile would be lost.
  remove: async (...keys) => void (await Promise.all(keys.map((key) => store.removeItem(key)))),
};
