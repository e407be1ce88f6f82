/*
 * Writes a backend's settings into the page, then imports the configuration afresh to see which of
 * them count.
 */
import { beforeEach, expect, it, vi } from 'vitest';

beforeEach(() => {
  document.getElementById('velmora-config')?.remove(); // the one that every test's page has
  // The settings are read once, on import, so without this an earlier copy would be returned.
  vi.resetModules();
});

it('takes the backend from the page that it serves', async () => {
  // Only the backend's address, its key and the player's origin are taken from the page, so this
  // third key must come out as null.
  const page = { supabaseUrl: location.origin, supabaseAnonKey: 'anon', giphyApiKey: 'not for the page to say' };
  document.body.append(
    Object.assign(document.createElement('script'), {
      id: 'velmora-config',
      type: 'application/json',
      textContent: JSON.stringify(page),
    }),
  );
  const { config } = await import('./config');
  expect(config).toMatchObject({
    supabaseUrl: location.origin,
    supabaseAnonKey: 'anon',
    giphyApiKey: null,
    site: location.host,
    siteOrigin: location.origin,
    playerOrigin: location.origin,
  });
});
