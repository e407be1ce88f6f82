const { existsSync } = require('node:fs');

// Whoever has a project of their own keeps its settings there. What the environment says goes before it.
if (existsSync('.env')) process.loadEnvFile('.env');

/** What `src/platform/device/config` reads at run time. Each comes from the environment: `supabaseUrl` from VELMORA_SUPABASE_URL. */
const settings = [
  'supabaseUrl',
  'supabaseAnonKey',
  'sentryDsn',
  'variant',
  'googleWebClientId',
  'turnstileSiteKey',
  'captchaOrigin',
  'relayDomain',
  'turnUsername',
  'turnPassword',
  'giphyApiKey',
  'site',
  'playerOrigin',
  'mapsOrigin',
  'androidCertSha256',
];

const fromEnvironment = (name) =>
  process.env[`VELMORA_${name.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase()}`] || undefined;

const listFromEnvironment = (name) =>
  fromEnvironment(name)
    ?.split(',')
    .map((url) => url.trim());

module.exports = ({ config }) => {
  const isProduction = fromEnvironment('variant') === 'production';
  const site = fromEnvironment('site');
  const updatesUrl = fromEnvironment('updatesUrl');
  return {
    ...config,
    // Without an address there is nowhere to look for newer scripts.
    updates: updatesUrl
      ? { url: updatesUrl, requestHeaders: { 'expo-channel-name': isProduction ? 'production' : 'development' } }
      : { enabled: false },
    plugins: [...config.plugins, ...(isProduction ? ['./src/platform/device/signing.plugin.js'] : [])],
    android: {
      ...config.android,
      package: isProduction ? config.android.package : `${config.android.package}.dev`,
      // A phone takes no version that is older than its own.
      versionCode: Number(fromEnvironment('versionCode') ?? 1),
      // The file that Google's push service gives out for the package. Without it a phone gets no push token.
      googleServicesFile: fromEnvironment('googleServicesFile'),
      intentFilters: site && [
        {
          action: 'VIEW',
          autoVerify: true,
          data: ['/j/', '/c/'].map((pathPrefix) => ({ scheme: 'https', host: site, pathPrefix })),
          category: ['BROWSABLE', 'DEFAULT'],
        },
      ],
    },
    extra: {
      ...config.extra,
      ...Object.fromEntries(settings.map((name) => [name, fromEnvironment(name)])),
      stunUrls: listFromEnvironment('stunUrls'),
      turnUrls: listFromEnvironment('turnUrls'),
    },
  };
};
