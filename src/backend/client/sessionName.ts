import type { KeyValueStorage } from '@/platform/kept/storage.types';
import type { SessionStore } from '@/platform/kept/sessionStore.types';

/** How the client names the session, whatever the backend's address: a project may get another one. */
export const SESSION_NAME = 'sb-velmora-auth-token';

/** Holds the name that the session has on this phone. */
const KEPT_NAME = 'velmora.session.name';

/**
 * As the library names it by itself. Wipes spare a session, and find out whether anybody is signed in, by how this begins
 * and ends.
 */
const nameByAddress = (url: string) => `sb-${new URL(url).hostname.split('.')[0]}-auth-token`;

/**
 * A store that keeps the session under the name that it first had on this phone. So it is found by a build for another
 * address, and also by an earlier version, when an update is taken back: to that one, a session that had moved would have
 * ended, and it would wipe the phone.
 */
export function withOneName(
  url: string,
  store: SessionStore,
  notes: Pick<KeyValueStorage, 'read' | 'write' | 'keys'>,
): SessionStore {
  let finding: Promise<string> | null = null;

  async function find() {
    const kept = await notes.read(KEPT_NAME);
    if (kept) return kept;
    const own = nameByAddress(url);
    const stored = (await notes.keys('sb-')).filter((name) => name.endsWith('-auth-token'));
    const name = stored.includes(own) ? own : (stored[0] ?? own); // the address may have changed with this very version
    await notes.write(KEPT_NAME, name).catch(() => {}); // a full phone stays signed in
    return name;
  }

  async function here(name: string) {
    finding ??= find();
    try {
      return name.replace(SESSION_NAME, await finding);
    } catch (error) {
      finding = null;
      throw error;
    }
  }

  return {
    getItem: async (name) => store.getItem(await here(name)),
    setItem: async (name, text) => store.setItem(await here(name), text),
    removeItem: async (name) => store.removeItem(await here(name)),
  };
}
