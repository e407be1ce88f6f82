import type { SessionStore } from '@/platform/kept/sessionStore.types';

/**
 * What the session is stored under, whatever the backend's address: a project may get another one. Wipes spare it, and find
 * out whether anybody is signed in, by how it begins and ends.
 */
export const SESSION_NAME = 'sb-velmora-auth-token';

/** As the library names it by itself. */
const nameByAddress = (url: string) => `sb-${new URL(url).hostname.split('.')[0]}-auth-token`;

/** A store that takes over, before its first answer, the session that stands under a name by this address. */
export function withSessionOf(url: string, store: SessionStore): SessionStore {
  const former = nameByAddress(url);
  let taken: Promise<void> | null = null;

  async function take() {
    const text = await store.getItem(former);
    if (text === null) return;
    if ((await store.getItem(SESSION_NAME)) === null) await store.setItem(SESSION_NAME, text);
    await store.removeItem(former); // or it would be back after a sign-out
  }

  const ready = () =>
    (taken ??= take().catch((error: unknown) => {
      taken = null; // a locked keystore opens again
      throw error;
    }));

  return { ...store, getItem: (name) => ready().then(() => store.getItem(name)) };
}
