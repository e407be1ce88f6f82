import { createTurns } from '@/turns';
import { createSeal } from './seal';
import { secrets } from './secrets';
import type { SessionStore } from './sessionStore.types';
import { storage } from './storage';

/** Begins every sealed text. One without it was stored before sessions were sealed. */
const SEALED = 'sealed:';

const { seal, open } = createSeal('velmora.session.key', secrets);
let latest: { sealed: string; text: string } | null = null; // every request reads the session
/** One call after the other, or an older text that takes longer to seal could replace a newer one. */
const inTurn = createTurns();

/** A session is too long for the keystore. It stands in the storage, sealed with a key that the keystore holds. */
export const sessionStore: SessionStore = {
  getItem: (name) =>
    inTurn(async () => {
      const stored = await storage.read(name);
      if (stored === null) return null;
      if (stored === latest?.sealed) return latest.text;
      if (!stored.startsWith(SEALED)) {
        await keep(name, stored);
        return stored;
      }
      const text = await open(stored.slice(SEALED.length));
      if (text !== null) latest = { sealed: stored, text };
      return text;
    }),
  setItem: (name, text) => inTurn(() => keep(name, text)),
  removeItem: (name) => inTurn(() => storage.remove(name)),
};

async function keep(name: string, text: string) {
  const sealed = SEALED + (await seal(text));
  await storage.write(name, sealed);
  latest = { sealed, text };
}
