import type { Config } from './config.types';
import { type AppConfiguration, readConfig } from './configReader';

/** The bundler writes the app's configuration in place of this name. Elsewhere, as in tests, there is none. */
const built: AppConfiguration = JSON.parse(process.env.APP_MANIFEST ?? '{}');

/**
 * Settings that the build lacks come from the page: links lead back to its address. A backend that serves the page
 * writes its own address and key there, which go before those of the hosted project that the build was made for.
 */
export const config: Config = readConfig({ ...built, extra: { ...ofAddress(), ...built.extra, ...ofBackend() } });

function ofBackend(): Record<string, unknown> {
  const text = globalThis.document?.getElementById('velmora-config')?.textContent;
  if (!text) return {};
  const { supabaseUrl, supabaseAnonKey, playerOrigin } = JSON.parse(text);
  // Such a backend serves one machine, whose pages find each other without STUN.
  return { ...ownAddress(), supabaseUrl, supabaseAnonKey, stunUrls: [], ...(playerOrigin && { playerOrigin }) };
}

function ofAddress(): Record<string, unknown> {
  return built.extra?.site ? { playerOrigin: ownAddress().playerOrigin } : ownAddress();
}

function ownAddress() {
  const { host, origin } = globalThis.location ?? {};
  return { site: host, siteOrigin: origin, playerOrigin: origin };
}
