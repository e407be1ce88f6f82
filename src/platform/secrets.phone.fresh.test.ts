import { beforeEach, expect, it, vi } from 'vitest';
import { secrets } from './secrets.ts';

const keystore = vi.hoisted(() => ({ held: new Map<string, string>(), isLocked: false }));

vi.mock('expo-secure-store', () => {
  const unlocked = async () => {
    if (keystore.isLocked) throw new Error('The keystore is locked.');
    return keystore.held;
  };
  return {
    WHEN_UNLOCKED_THIS_DEVICE_ONLY: 6,
    getItemAsync: async (key: string) => (await unlocked()).get(key) ?? null,
    setItemAsync: async (key: string, text: string) => void (await unlocked()).set(key, text),
    deleteItemAsync: async (key: string) => void (await unlocked()).delete(key),
  };
});

beforeEach(async () => {
  keystore.isLocked = false;
  await Promise.all((await secrets.keys()).map(secrets.remove));
});

it('knows every key that may hold a secret, and no other', async () => {
  // Nothing is awaited between these four, so 'a' ends as '3' only because they run in the order
  // they were called.
  await Promise.all([secrets.write('a', '1'), secrets.write('b', '2'), secrets.remove('a'), secrets.write('a', '3')]);
  await secrets.remove('b');
  expect([await secrets.keys(), [...keystore.held]]).toEqual([['a'], [['a', '3']]]);

  keystore.isLocked = true;
  await expect(secrets.remove('a')).rejects.toThrow('locked');
  await expect(secrets.write('c', '4')).rejects.toThrow('locked'); // it may have got there all the same
  // The failed removal keeps its note, and the failed write had already left one.
  expect((await secrets.keys()).sort()).toEqual(['a', 'c']);
});
