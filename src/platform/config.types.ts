/** The app's settings. Null is a setting that this build goes without; the feature behind it is then off. */
export type Config = {
  supabaseUrl: string | null;
  supabaseAnonKey: string | null;
  sentryDsn: string | null;
  variant: 'production' | 'development';
  googleWebClientId: string | null;
  turnstileSiteKey: string | null;
  turnUrls: string[];
  turnUsername: string | null;
  turnPassword: string | null;
  giphyApiKey: string | null;
  /** The host of the product's web site, as in "velmora.example". */
  site: string;
  /** The origin that player pages are loaded under. */
  playerOrigin: string;
  /** The version of the scripts. */
  version: string | null;
  packageName: string;
};
