import { storage } from '@/platform/kept/storage';
import type { KeyValueStorage } from '@/platform/kept/storage.types';
import { currentStay, type Stay } from './owner';

export type AccountStorage = Stay & Pick<KeyValueStorage, 'read' | 'write' | 'remove'>;

/**
 * The texts that an account keeps on this phone, for whoever is signed in. Open it where work begins: once they have left
 * it finds nothing and keeps nothing, so that what comes late is not kept for the next person.
 */
export function openAccountStorage(): AccountStorage {
  const stay = currentStay();
  return {
    ...stay,
    async read(key) {
      const text = stay.isHere() ? await storage.read(key) : null;
      return stay.isHere() ? text : null;
    },
    async write(key, text) {
      if (stay.isHere()) await storage.write(key, text);
    },
    async remove(...keys) {
      if (stay.isHere()) await storage.remove(...keys);
    },
  };
}
