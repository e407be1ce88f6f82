/*
 * Turns loosely typed build configuration into complete settings. readConfig checks the type of
 * each extra value and falls back to a default or null, so it does not throw for a missing
 * setting. backendOf is the strict step after it, for the two values that the app can't do
 * without.
 */
import type { Config } from './config.types';

/** What of the app's configuration (`app.config.js`) is read at run time. */
export type AppConfiguration = {
  version?: string;
  android?: { package?: string; googleServicesFile?: string };
  extra?: Record<string, unknown>;
};

export function readConfig(app: AppConfiguration | null): Config {
  // An empty string counts as missing, so the defaults below apply to it as well.
  const text = (name: string) => {
    const value = app?.extra?.[name];
    return typeof value === 'string' && value ? value : null;
  };
  // Entries that aren't strings are dropped. An empty list stays empty and does not bring back the
  // default: stunUrls of [] means no STUN at all.
  const texts = (name: string) => {
    const list = app?.extra?.[name];
    return Array.isArray(list) ? list.filter((value) => typeof value === 'string') : null;
  };
  const site = text('site') ?? 'velmora.example';
  const siteOrigin = text('siteOrigin') ?? `https://${site}`;
  return {
    supabaseUrl: text('supabaseUrl'),
    supabaseAnonKey: text('supabaseAnonKey'),
    sentryDsn: text('sentryDsn'),
    variant: text('variant') === 'production' ? 'production' : 'development',
    googleWebClientId: text('googleWebClientId'),
    turnstileSiteKey: text('turnstileSiteKey'),
    captchaOrigin: text('captchaOrigin') ?? 'https://challenges.cloudflare.com',
    stunUrls: texts('stunUrls') ?? ['stun:stun.l.google.com:19302', 'stun:stun1.l.google.com:19302'],
    relayDomain: text('relayDomain') ?? 'cloudflare.com',
    turnUrls: texts('turnUrls') ?? [],
    turnUsername: text('turnUsername'),
    turnPassword: text('turnPassword'),
    giphyApiKey: text('giphyApiKey'),
    site,
    siteOrigin,
    playerOrigin: text('playerOrigin') ?? siteOrigin,
    androidCertSha256: text('androidCertSha256') ?? '',
    mapsOrigin: text('mapsOrigin') ?? 'https://www.google.com',
    version: app?.version ?? null,
    hasPushes: Boolean(app?.android?.googleServicesFile),
    packageName: app?.android?.package ?? 'com.velmora.app.dev',
  };
}

/** Where the backend is. The app can't start without it, so the client asks here when it is made. */
export function backendOf({ supabaseUrl, supabaseAnonKey }: Config): { url: string; anonKey: string } {
  // Either one missing is enough to throw, which also narrows both to strings for the return.
  if (!supabaseUrl || !supabaseAnonKey) {
    throw new Error(
      'supabaseUrl / supabaseAnonKey missing from app.config extra. Rebuild after changing app.config — extra is baked in at build time.',
    );
  }
  return { url: supabaseUrl, anonKey: supabaseAnonKey };
}
