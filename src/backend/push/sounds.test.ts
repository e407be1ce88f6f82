/*
 * Checks that sounds are on until the stored choice is read, and that a choice made during the
 * read wins over it.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { storage } from '@/platform/storage';

beforeEach(() => {
  // The choice and whether it is known are module state, so each case needs a module that hasn't
  // loaded yet.
  vi.resetModules();
  vi.doMock('@/platform/storage', () => ({ storage }));
});

it.each([
  ['0', false],
  ['1', true],
  ['yes', true],
])('starts from the stored choice %s', async (stored, on) => {
  await storage.write('velmora.sounds', stored);
  const { loadSounds, soundsOn } = await import('./sounds');
  expect(soundsOn()).toBe(true);
  await loadSounds();
  expect(soundsOn()).toBe(on);
});

it('keeps what the user chooses before the stored choice is read', async () => {
  await storage.write('velmora.sounds', '1');
  const { loadSounds, setSoundsOn, soundsOn } = await import('./sounds');
  // Left pending on purpose: the user chooses before the read is over.
  const loaded = loadSounds();
  setSoundsOn(false);
  await loaded;
  expect(soundsOn()).toBe(false);
  expect(await storage.read('velmora.sounds')).toBe('0');
});
