import { expect, it } from 'vitest';
import { SESSION_NAME, withSessionOf } from './sessionName';

it('keeps whoever is signed in when the backend gets another address, and brings nobody back who has left', async () => {
  const texts = new Map([['sb-first-auth-token', 'Ada']]);
  let isLocked = true;
  const phone = {
    async getItem(name: string) {
      if (isLocked) throw new Error('The keystore is locked.');
      return texts.get(name) ?? null;
    },
    setItem: async (name: string, text: string) => void texts.set(name, text),
    removeItem: async (name: string) => void texts.delete(name),
  };
  const start = (address: string) => withSessionOf(`https://${address}.velmora.test`, phone);

  const store = start('first');
  await expect(store.getItem(SESSION_NAME)).rejects.toThrow('locked');
  isLocked = false;
  expect(await Promise.all([store.getItem(SESSION_NAME), store.getItem(SESSION_NAME)])).toEqual(['Ada', 'Ada']);
  expect(await start('second').getItem(SESSION_NAME)).toBe('Ada');
  await store.removeItem(SESSION_NAME);
  expect([await store.getItem(SESSION_NAME), await start('first').getItem(SESSION_NAME)]).toEqual([null, null]);
});
