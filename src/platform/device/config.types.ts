/** The app's settings. Null is a setting that this build goes without; the feature behind it is then off. */
export type Config = {
  supabaseUrl: string | null;
  supabaseAnonKey: string | null;
  sentryDsn: string | null;
  variant: 'production' | 'development';
  googleWebClientId: string | null;
  turnstileSiteKey: string | null;
  /** Where the captcha service shows its challenges from. */
  captchaOrigin: string;
  /** Where phones ask for the address that others see of them. */
  stunUrls: string[];
  /** Relays of this domain are tried before others. */
  relayDomain: string;
  turnUrls: string[];
  turnUsername: string | null;
  turnPassword: string | null;
  giphyApiKey: string | null;
  /** The host of the product's web site, as in "velmora.example". */
  site: string;
  /** What the addresses of its pages and of links into the app begin with, as in "https://velmora.example". */
  siteOrigin: string;
  /** The origin that player pages are loaded under. */
  playerOrigin: string;
  /** Prints of the certificates that sign releases, with commas between them: a store has its own. May be empty. */
  androidCertSha256: string;
  /** Where links to places lead, and maps of them come from. */
  mapsOrigin: string;
  /** The version of the scripts. */
  version: string | null;
  /** Whether the push service knows this build. A browser needs no such thing. */
  hasPushes: boolean;
  packageName: string;
};
