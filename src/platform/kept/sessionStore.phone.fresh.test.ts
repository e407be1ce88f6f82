/*
 * Checks the phone's session store against two in-memory maps, one in place of the keystore and
 * one in place of the storage. Both outlive the reloads of the store's module, so a session
 * written in one start can be sought in the next. Within one start the store may answer from its
 * remembered text, so a test that must open the sealed one calls afterStart again before reading.
 */
import { AuthClient } from '@supabase/supabase-js';
import { beforeEach, expect, it, vi } from 'vitest';

/**
 * Hoisted, because the vi.mock factories run before the rest of this module and share this state.
 */
const phone = vi.hoisted(() => ({
  isLocked: false,
  secrets: new Map<string, string>(),
  texts: new Map<string, string>(),
}));

vi.mock('./secrets', () => {
  // Called inside the async methods, so its throw reaches the store as a rejected promise.
  const unlocked = () => {
    if (phone.isLocked) throw new Error('The keystore is locked.');
    return phone.secrets;
  };
  return {
    secrets: {
      read: async (key: string) => unlocked().get(key) ?? null,
      write: async (key: string, text: string) => void unlocked().set(key, text),
    },
  };
});

vi.mock('./storage', () => ({
  storage: {
    read: async (key: string) => phone.texts.get(key) ?? null,
    write: async (key: string, text: string) => void phone.texts.set(key, text),
    remove: async (key: string) => void phone.texts.delete(key),
  },
}));

vi.mock('expo-crypto', () => import('./expoCrypto.fake'));

/** The store as a new start of the app finds it: nothing is remembered but what the phone keeps. */
async function afterStart() {
  vi.resetModules();
  return (await import('./sessionStore.ts')).sessionStore;
}

const NAME = 'sb-backend-auth-token';
/**
 * The expiry lies far in the future, so the auth client hands the session out without trying to
 * refresh it.
 */
const SESSION = JSON.stringify({
  access_token: 'eyJ.secret.token',
  refresh_token: 'secret-refresh',
  expires_at: 9_999_999_999,
  user: { id: 'ada', name: 'Ada 💛' },
});

beforeEach(() => {
  phone.isLocked = false;
  phone.secrets.clear();
  phone.texts.clear();
});

it('keeps a session through a restart, and no token in the clear', async () => {
  const store = await afterStart();
  // Neither call is awaited before the other begins: the store's turns must make the second text
  // the one that stays.
  await Promise.all([store.setItem(NAME, 'first'), store.setItem(NAME, SESSION)]);
  expect(phone.texts.get(NAME)).not.toMatch(/secret|eyJ|Ada/);
  expect(await (await afterStart()).getItem(NAME)).toBe(SESSION);
  expect([...phone.secrets.keys()]).not.toContainEqual(expect.stringMatching(/^velmora\.secret\./));
});

it('takes over a session that was stored in the clear', async () => {
  // Without the "sealed:" prefix, getItem returns the text as it is, but first writes it back
  // sealed.
  phone.texts.set(NAME, SESSION);
  expect(await (await afterStart()).getItem(NAME)).toBe(SESSION);
  expect(phone.texts.get(NAME)).not.toContain('secret');
  expect(await (await afterStart()).getItem(NAME)).toBe(SESSION);
});

// Cut to 20 characters, the text still has the 7 of its prefix, so it goes to open and isn't taken
// for an old clear one.
it.each([
  ['a key that is gone', () => phone.secrets.clear()],
  [
    'another key',
    () => phone.secrets.forEach((_, name) => phone.secrets.set(name, Buffer.alloc(32).toString('base64'))),
  ],
  ['a text cut short', () => phone.texts.set(NAME, phone.texts.get(NAME)?.slice(0, 20) ?? '')],
])('takes %s for no session, and can store the next', async (_, spoil) => {
  await (await afterStart()).setItem(NAME, SESSION);
  spoil();
  // Without a new start, an unchanged stored text would be answered from memory and the missing
  // key never noticed.
  const store = await afterStart();
  expect(await store.getItem(NAME)).toBeNull();
  await store.setItem(NAME, 'the next');
  expect(await (await afterStart()).getItem(NAME)).toBe('the next');
});

it('tells a locked keystore from a sign-out, and loses nothing to it', async () => {
  await (await afterStart()).setItem(NAME, SESSION);
  phone.isLocked = true;
  const auth = new AuthClient({
    url: 'http://backend.invalid',
    storage: await afterStart(),
    storageKey: NAME,
    autoRefreshToken: false,
  });
  const complaints = vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect(auth.getSession()).rejects.toThrow('The keystore is locked.');
  // The same client now finds the session, so the failed read has removed nothing.
  phone.isLocked = false;
  expect((await auth.getSession()).data.session?.user.id).toBe('ada');
  complaints.mockRestore();
});

it('can be emptied while the keystore is locked', async () => {
  await (await afterStart()).setItem(NAME, SESSION);
  phone.isLocked = true;
  // Removing touches the storage alone, so the lock can't stop it.
  await (await afterStart()).removeItem(NAME);
  phone.isLocked = false;
  expect(await (await afterStart()).getItem(NAME)).toBeNull();
});
