import type { Config } from './config.types';
import { type AppConfiguration, readConfig } from './configReader';

/** The bundler writes the app's configuration in place of this name. Elsewhere, as in tests, there is none. */
const built: AppConfiguration = JSON.parse(process.env.APP_MANIFEST ?? '{}');

/**
 * What the build does not say, the page does: the backend that serves it writes its own address and key there, and
 * links lead back to where the page came from.
 */
export const config: Config = readConfig({ ...built, extra: { ...ofAddress(), ...ofBackend(), ...built.extra } });

function ofBackend(): Record<string, unknown> {
  const text = globalThis.document?.getElementById('velmora-config')?.textContent;
  if (!text) return {};
  const { supabaseUrl, supabaseAnonKey, playerOrigin } = JSON.parse(text);
  // It serves one machine, where pages find each other.
  return { supabaseUrl, supabaseAnonKey, stunUrls: [], ...(playerOrigin && { playerOrigin }) };
}

function ofAddress(): Record<string, unknown> {
  const { host, origin } = globalThis.location ?? {};
  return built.extra?.site ? { playerOrigin: origin } : { site: host, siteOrigin: origin, playerOrigin: origin };
}
