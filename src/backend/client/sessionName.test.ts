import { expect, it } from 'vitest';
import { SESSION_NAME, withOneName } from './sessionName';

it('keeps whoever is signed in when the backend gets another address, and when an update is taken back', async () => {
  const texts = new Map([['sb-first-auth-token', 'Ada']]);
  let isLocked = true;
  const phone = {
    async getItem(name: string) {
      if (isLocked) throw new Error('The keystore is locked.');
      return texts.get(name) ?? null;
    },
    setItem: async (name: string, text: string) => void texts.set(name, text),
    removeItem: async (name: string) => void texts.delete(name),
    read: async (name: string) => texts.get(name) ?? null,
    write: async (name: string, text: string) => void texts.set(name, text),
    keys: async () => [...texts.keys()],
  };
  const start = (address: string) => withOneName(`https://${address}.velmora.test`, phone, phone);

  await expect(start('first').getItem(SESSION_NAME)).rejects.toThrow('locked');
  isLocked = false;
  expect(await start('first').getItem(SESSION_NAME)).toBe('Ada');
  texts.delete('velmora.session.name'); // as an earlier version leaves it
  const moved = start('second');
  expect(await moved.getItem(SESSION_NAME)).toBe('Ada');
  await moved.setItem(SESSION_NAME, 'Ada, renewed');
  expect(texts.get('sb-first-auth-token')).toBe('Ada, renewed'); // where an earlier version looks
  await moved.removeItem(SESSION_NAME);
  expect(await start('first').getItem(SESSION_NAME)).toBeNull();
});
