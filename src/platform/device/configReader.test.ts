/*
 * Checks how raw configuration turns into settings, and that a missing backend shows only when
 * backendOf is asked.
 */
import { expect, it } from 'vitest';
import { backendOf, readConfig } from './configReader';

it('stops the start without a backend, naming both settings', () => {
  // Reading succeeds with half of the pair; the error comes from backendOf.
  const half = readConfig({ extra: { supabaseUrl: 'https://backend.example' } });
  expect(() => backendOf(half)).toThrow(/supabaseUrl.*supabaseAnonKey/);
});

it('reads a production build, and what it goes without as null', () => {
  const config = readConfig({
    version: '1.2.3',
    android: { package: 'com.velmora.app' },
    extra: { variant: 'production', site: 'velmora.example', giphyApiKey: '', turnUrls: ['turn:relay.example'] },
  });
  // An empty key counts as missing. The player's origin is derived from the site, since neither it
  // nor siteOrigin is given.
  expect(config).toMatchObject({
    version: '1.2.3',
    packageName: 'com.velmora.app',
    variant: 'production',
    playerOrigin: 'https://velmora.example',
    giphyApiKey: null,
    turnUrls: ['turn:relay.example'],
  });
});
