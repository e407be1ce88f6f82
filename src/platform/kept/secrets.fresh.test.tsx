/*
 * Checks the browser's secrets across page loads, then looks past them into the file store.
 * `openPage` resets the modules, so each call gives a fresh copy that knows only what was stored.
 */
import { expect, it, vi } from 'vitest';
import { run } from '../browser/fileStore';

const openPage = async () => {
  vi.resetModules();
  return (await import('./secrets')).secrets;
};

it('keeps secrets when the page reloads, and none that can be read where they lie', async () => {
  const before = await openPage();
  await Promise.all([before.write('velmora.one', 'évening'), before.write('velmora.two', '2')]); // both want the first key
  const after = await openPage();
  expect(await Promise.all(['velmora.one', 'velmora.two', 'velmora.three'].map(after.read))).toEqual([
    'évening',
    '2',
    null,
  ]);

  const stored = await run<{ bytes: ArrayBuffer }>('readonly', (store) => store.get('secrets/velmora.one'));
  // These letters are plain ASCII and would show in text that was stored unsealed.
  expect(new TextDecoder().decode(stored.bytes)).not.toContain('vening');
  const key = await run<CryptoKey>('readonly', (store) => store.get('secrets:key'));
  // The browser gives the bytes of a non-extractable key to nobody, not even to the page that uses
  // it.
  await expect(crypto.subtle.exportKey('raw', key)).rejects.toThrow(/extractable/);

  await after.remove('velmora.one');
  // The older copy must notice the removal too, so it can't answer from memory.
  expect(await before.read('velmora.one')).toBeNull();
});
