/*
 * Checks that an account's storage works only during the stay in which it was opened, by changing
 * the owner around its reads and writes.
 */
import { afterEach, expect, it } from 'vitest';
import { storage } from '@/platform/kept/storage';
import { openAccountStorage } from './accountStorage';
import { setOwner } from './owner';

afterEach(async () => {
  setOwner(null);
  await storage.remove('note');
});

it('keeps for an account what it began, and nothing of it for anybody who comes later', async () => {
  setOwner('ada');
  const adas = openAccountStorage();
  await adas.write('note', "Ada's");
  expect(await adas.read('note')).toBe("Ada's");
  // Not awaited: the owner changes while the read is under way, so the check after it must drop
  // the text.
  const late = adas.read('note');
  setOwner('noor');
  expect([await late, await adas.read('note')]).toEqual([null, null]);
  await openAccountStorage().write('note', "Noor's");
  await adas.write('note', "Ada's");
  await adas.remove('note');
  setOwner('ada'); // back, but wiped since
  await adas.write('note', "Ada's");
  expect(await storage.read('note')).toBe("Noor's");
});
