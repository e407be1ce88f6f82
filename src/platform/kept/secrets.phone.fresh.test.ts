/*
 * Tests the phone's secrets against a keystore made of a map that can be locked, with AES done by
 * Node.js. Besides what `secrets` answers, the tests look at what the keystore and the storage
 * hold, because a long text may lie in neither as it is.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { secrets } from './secrets.ts';
import { storage } from './storage';

const keystore = vi.hoisted(() => ({ held: new Map<string, string>(), isLocked: false }));

vi.mock('expo-secure-store', () => {
  // All three calls come through here, so a locked keystore makes each of them reject.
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

vi.mock('expo-crypto', () => import('./expoCrypto.fake'));

beforeEach(async () => {
  // Comes first, or the keystore would refuse the removals.
  keystore.isLocked = false;
  await Promise.all((await secrets.keys()).map(secrets.remove));
});

it('knows every key that may hold a secret, and no other', async () => {
  // Started together, but they must count in the order of the calls: 'a' ends as '3' and not as
  // removed.
  await Promise.all([secrets.write('a', '1'), secrets.write('b', '2'), secrets.remove('a'), secrets.write('a', '3')]);
  await secrets.remove('b');
  expect([await secrets.keys(), [...keystore.held]]).toEqual([['a'], [['a', '3']]]);

  keystore.isLocked = true;
  await expect(secrets.remove('a')).rejects.toThrow('locked');
  await expect(secrets.write('c', '4')).rejects.toThrow('locked'); // it may have got there all the same
  // A failed removal leaves 'a' listed, and a failed write still lists 'c', so a later clean-up
  // reaches whatever the keystore may hold.
  expect((await secrets.keys()).sort()).toEqual(['a', 'c']);
});

it('keeps long texts too, each in the place of the one before, whatever fails', async () => {
  // 10,000 and 14,000 letters, far above the 2,000 that a keystore value must stay below here.
  const [long, longer] = ['long '.repeat(2_000), 'longer '.repeat(2_000)];
  // The order takes 'a' from long to short, from short to long, and from one long text to another.
  for (const text of [long, 'short', longer, long, 'short']) {
    await secrets.write('a', text);
    expect(await secrets.read('a')).toBe(text);
    expect([...keystore.held.values()].every(({ length }) => length < 2_000)).toBe(true);
  }
  const texts = JSON.stringify(await storage.readMany(await storage.keys('')));
  expect(texts).not.toContain('long');

  await secrets.write('a', long);
  // Fails just the next write to storage; later ones work again.
  vi.spyOn(storage, 'write').mockRejectedValueOnce(new Error('no room'));
  await expect(secrets.write('a', 'newer')).rejects.toThrow('no room');
  expect(await secrets.read('a')).toBe(long); // never a part of each
  await secrets.remove('a');
  expect([await secrets.read('a'), await secrets.keys()]).toEqual([null, []]);
});
