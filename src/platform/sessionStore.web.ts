import type { SessionStore } from './sessionStore.types';
import { storage } from './storage';

/** A page has no keystore to seal with. */
export const sessionStore: SessionStore = {
  getItem: storage.read,
  setItem: storage.write,
  removeItem: (name) => storage.remove(name),
};
