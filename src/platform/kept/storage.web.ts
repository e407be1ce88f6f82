import type { KeyValueStorage } from './storage.types';

/** Where the browser refuses a page its storage, texts live until the page reloads. */
const held = new Map<string, string>();

const inMemory: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> = {
  getItem: (key) => held.get(key) ?? null,
  setItem: (key, text) => void held.set(key, text),
  removeItem: (key) => void held.delete(key),
};

/** Where the user has blocked storage, even to look for it throws. */
function pageStorage(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
}

const store = () => pageStorage() ?? inMemory;

export const storage: KeyValueStorage = {
  read: async (key) => store().getItem(key),
  readMany: async (keys) => keys.map((key) => store().getItem(key)),
  write: async (key, text) => store().setItem(key, text),
  keys: async (prefix) =>
    Object.keys(pageStorage() ?? Object.fromEntries(held)).filter((key) => key.startsWith(prefix)),
  remove: async (...keys) => keys.forEach((key) => store().removeItem(key)),
};
