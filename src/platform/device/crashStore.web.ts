/*
 * Keeps the text in localStorage, whose calls finish before they return.
 */
import type { CrashStore } from './crashStore.types';

const KEY = 'velmora.crashes';

export const crashStore: CrashStore = {
  read: () => localStorage.getItem(KEY),
  write: (text) => localStorage.setItem(KEY, text),
};
