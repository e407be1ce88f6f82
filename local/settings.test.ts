import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { DEFAULT_SETTINGS, readSettings } from './settings';

it('reads the settings of the project', () => {
  const file = readFileSync(new URL('../supabase/config.toml', import.meta.url), 'utf8');
  expect(readSettings(file, {})).toEqual({ ...DEFAULT_SETTINGS, openFunctions: ['sign-in', 'tidy'] });
  const { auth } = readSettings(file, { SITE_URL: 'https://velmora.example/', GOOGLE_CLIENT_ID: 'web,phone' });
  expect(auth).toMatchObject({ siteUrl: 'https://velmora.example', googleClientIds: ['web', 'phone'] });
});

it('reads durations, sizes and functions', () => {
  const settings = readSettings(`
    [auth.email]
    max_frequency = "1m30s"
    [storage]
    file_size_limit = "2KiB"
    [functions.sign-in]
    verify_jwt = false
    [functions.ring]
    verify_jwt = true
  `);
  expect(settings.auth.mailInterval).toBe(90);
  expect(settings.storage.maxFileSize).toBe(2048);
  expect(settings.openFunctions).toEqual(['sign-in']);
});

it.each([
  ['[api]\nmax_rows = "many"', 'supabase/config.toml, api.max_rows: should be a whole number above 0'],
  [
    '[auth.email]\nmax_frequency = "soon"',
    'supabase/config.toml, auth.email.max_frequency: should be a duration such as',
  ],
  ['[functions.ring]\nverify_jwt = "no"', 'supabase/config.toml, functions.ring.verify_jwt: should be true or false'],
  ['[auth]\nsite_url = "velmora.example"', 'supabase/config.toml, auth.site_url: should be an address such as'],
  ['auth = 3', 'supabase/config.toml, auth: should be a table'],
  ['[api]\nschemas = [', 'supabase/config.toml, line 2: '],
])('tells the place of a mistake in %j', (toml, message) => {
  expect(() => readSettings(toml)).toThrow(message);
});
