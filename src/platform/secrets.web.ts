import type { Secrets } from './secrets.types';

/** A page has no keystore. Secrets live until it reloads, never in localStorage, which any script can read. */
const held = new Map<string, string>();

export const secrets: Secrets = {
  read: async (key) => held.get(key) ?? null,
  write: async (key, text) => void held.set(key, text),
  remove: async (key) => void held.delete(key),
};
