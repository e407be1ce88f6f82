import type { SessionStore } from './sessionStore.types';
import { storage } from './storage';

/** As the auth client itself would keep it: the other windows of the browser read it at once. */
export const sessionStore: SessionStore = {
  getItem: storage.read,
  setItem: storage.write,
  removeItem: (name) => storage.remove(name),
};
