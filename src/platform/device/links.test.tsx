/*
 * Replaces window.open with a spy to see which addresses reach it.
 */
import { expect, it, vi } from 'vitest';
import { links } from './links';

it('opens addresses outside the page, and none that would run in it', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  await links.open('https://velmora.example/terms');
  expect(open).toHaveBeenCalledExactlyOnceWith('https://velmora.example/terms', '_blank', 'noopener');
  await expect(links.open('javascript:alert(1)')).rejects.toThrow('javascript:');
  // Still the one call from before: the refused address never got as far as window.open.
  expect(open).toHaveBeenCalledOnce();
});
