/*
 * Checks the browser's `updates.check` against scripted answers of the server.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { updates } from './updates';

afterEach(() => vi.restoreAllMocks());

it('finds a newer build by the names of its scripts', async () => {
  const page = document.documentElement.outerHTML;
  const serve = vi.spyOn(globalThis, 'fetch');
  // The running page itself comes back, so no script name is new.
  serve.mockResolvedValueOnce(new Response(page));
  expect(await updates.check()).toBe(false);
  // One script that the running page does not name is enough for an update.
  serve.mockResolvedValueOnce(new Response(page.replace('</head>', '<script src="/entry-2.js"></script></head>')));
  expect(await updates.check()).toBe(true);
  serve.mockResolvedValueOnce(new Response('', { status: 503 }));
  await expect(updates.check()).rejects.toThrow('503');
});
