/*
 * Runs the text store against the browser's own localStorage: finding and removing by key, a write
 * beyond the quota, and a page that is denied storage. The last test checks the shape and
 * uniqueness of the ids from the random module.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { uuid } from './random';
import { storage } from './storage';

beforeEach(() => localStorage.clear());
// The denied localStorage must be given back, or the clear before the next test would throw.
afterEach(() => vi.restoreAllMocks());

it('finds texts by the beginning of their key and removes only those named', async () => {
  await storage.write('velmora.draft.a', 'one');
  await storage.write('velmora.draft.b', '');
  await storage.write('velmora.owner', 'me');
  // Sorted, because keys promises no order.
  expect((await storage.keys('velmora.draft.')).sort()).toEqual(['velmora.draft.a', 'velmora.draft.b']);
  await storage.remove('velmora.draft.a', 'velmora.draft.none');
  expect(await storage.readMany(['velmora.draft.a', 'velmora.draft.b', 'velmora.owner'])).toEqual([null, '', 'me']);
});

it('refuses a text that has no room, and keeps the old one', async () => {
  await storage.write('velmora.full', 'old');
  // localStorage throws at once; the async write turns that into a rejection.
  await expect(storage.write('velmora.full', 'x'.repeat(12_000_000))).rejects.toThrow(/quota/);
  expect(await storage.read('velmora.full')).toBe('old');
});

it('works until the page reloads where the browser refuses storage', async () => {
  // The store looks localStorage up on each call, so the refusal works even after the import and
  // sends the texts to the map in memory.
  vi.spyOn(window, 'localStorage', 'get').mockImplementation(() => {
    throw new DOMException('denied', 'SecurityError');
  });
  await storage.write('velmora.private', 'kept');
  expect(await storage.read('velmora.private')).toBe('kept');
  expect(await storage.keys('velmora.')).toEqual(['velmora.private']);
});

it('makes version-4 ids, each another', () => {
  const ids = Array.from({ length: 50 }, uuid);
  // The third group begins with the version, 4, and the fourth with the variant: 8, 9, a or b.
  for (const id of ids) expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  expect(new Set(ids).size).toBe(50);
});
