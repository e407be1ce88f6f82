/*
 * Checks how the TOML text of a project and values from the environment become settings, first
 * with the project's own file, then with a text that sets everything, then with mistakes. The
 * first test reads the real `supabase` folder, so editing the configuration or adding a function
 * there can make it fail.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { DEFAULT_SETTINGS, readSettings, type Settings } from './settings';

it('reads the settings of the project', () => {
  const file = readFileSync(new URL('../supabase/config.toml', import.meta.url), 'utf8');
  const functions = readdirSync(new URL('../supabase/functions', import.meta.url), { withFileTypes: true });
  // Each function folder except `_shared` is expected to be open, so a new function has to be
  // listed in the configuration with `verify_jwt = false`.
  const openFunctions = functions
    .filter((entry) => entry.isDirectory() && entry.name !== '_shared')
    .map(({ name }) => name);
  // Apart from the open functions, the project's file must agree with the defaults. The names are
  // sorted because arrays are compared in order.
  expect(readSettings(file, {})).toEqual({ ...DEFAULT_SETTINGS, openFunctions: openFunctions.toSorted() });
  // Values from the environment win over the file. Lists are split at commas, and the site address
  // loses its final slash.
  const { auth } = readSettings(file, {
    SUPABASE_AUTH_SITE_URL: 'https://velmora.example/',
    SUPABASE_AUTH_ADDITIONAL_REDIRECT_URLS: 'velmora://reset,https://velmora.example/reset',
    SUPABASE_AUTH_EXTERNAL_GOOGLE_ENABLED: 'true',
    SUPABASE_AUTH_EXTERNAL_GOOGLE_CLIENT_ID: 'web,phone',
  });
  expect(auth).toMatchObject({
    siteUrl: 'https://velmora.example',
    redirectUrls: ['velmora://reset', 'https://velmora.example/reset'],
    googleClientIds: ['web', 'phone'],
  });
  // A name that isn't set would reach the service as it stands here, and make the tool refuse the file.
  expect(file).not.toMatch(/"env\(/);
});

it('reads every setting', () => {
  const settings = readSettings(`
    [api]
    schemas = ["public", "more"]
    max_rows = 7
    [auth]
    site_url = "https://velmora.example/"
    additional_redirect_urls = ["velmora://reset"]
    jwt_expiry = 60
    minimum_password_length = 9
    [auth.email]
    otp_length = 8
    otp_expiry = 120
    max_frequency = "1m30s"
    [auth.external.google]
    enabled = true
    client_id = "web, phone"
    [storage]
    file_size_limit = "2KiB"
    [functions.sign-in]
    verify_jwt = false
    [functions.ring]
    verify_jwt = true
  `);
  // Units are converted on the way: "1m30s" becomes 60 + 30 = 90 seconds and "2KiB" becomes 2 ×
  // 1024 = 2048 bytes. `ring` asks for a token and is therefore not among the open functions.
  // `satisfies` makes the type check fail when a required setting is missing here.
  expect(settings).toEqual({
    api: { schemas: ['public', 'more'], maxRows: 7 },
    auth: {
      siteUrl: 'https://velmora.example',
      redirectUrls: ['velmora://reset'],
      tokenLifetime: 60,
      minPasswordLength: 9,
      codeLength: 8,
      codeLifetime: 120,
      mailInterval: 90,
      googleClientIds: ['web', 'phone'],
    },
    storage: { maxFileSize: 2048 },
    openFunctions: ['sign-in'],
  } satisfies Settings);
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
  // `toThrow` with a string looks for a part of the message, so some expectations above stop
  // before the example or the parser's own words.
  expect(() => readSettings(toml)).toThrow(message);
});
