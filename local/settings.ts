/*
 * Turns the text of a TOML config file and the environment variables into one complete Settings
 * value, and lays partial changes over such a value. readSettings lets readFile parse the text
 * once, then asks for settings by their dotted place together with a Kind, which checks and
 * converts what was found. A variable wins over the file, and the file over the default. A value
 * of the wrong kind throws an error that names its place, so a mistake does not quietly become a
 * default.
 */
import { parse, TomlError } from 'smol-toml';
import { isRecord } from './isRecord';

/** What a project can set, as far as this backend heeds it. Durations are in seconds, sizes in bytes. */
export type Settings = {
  api: { schemas: string[]; maxRows: number };
  auth: {
    siteUrl: string;
    redirectUrls: string[];
    tokenLifetime: number;
    minPasswordLength: number;
    codeLength: number;
    codeLifetime: number;
    /** Least time between two mails to one address. */
    mailInterval: number;
    googleClientIds: string[];
  };
  storage: { maxFileSize: number };
  /** Functions that can be called without a valid token. */
  openFunctions: string[];
};

export type SettingsChange = {
  api?: Partial<Settings['api']>;
  auth?: Partial<Settings['auth']>;
  storage?: Partial<Settings['storage']>;
  openFunctions?: string[];
};

/**
 * When the file leaves a list out, readSettings hands out the list in here itself, not a copy.
 * Build a new list rather than pushing onto one in a Settings value, or the defaults change with
 * it.
 */
export const DEFAULT_SETTINGS: Settings = {
  api: { schemas: ['public'], maxRows: 5000 },
  auth: {
    siteUrl: '',
    redirectUrls: [],
    tokenLifetime: 3600,
    minPasswordLength: 6,
    codeLength: 6,
    codeLifetime: 3600,
    mailInterval: 60,
    googleClientIds: [],
  },
  storage: { maxFileSize: 50 * 1024 * 1024 },
  openFunctions: [],
};

/**
 * Merges one level deep and leaves both arguments as they were. A list in the change replaces the
 * old one and is not added to it. To keep a value of api, auth or storage, leave its key out,
 * since a key that is present with undefined overwrites it.
 */
export function changeSettings(settings: Settings, change: SettingsChange): Settings {
  return {
    api: { ...settings.api, ...change.api },
    auth: { ...settings.auth, ...change.auth },
    storage: { ...settings.storage, ...change.storage },
    openFunctions: change.openFunctions ?? settings.openFunctions,
  };
}

/**
 * Reads `config.toml` in the layout of Supabase's own tool. What it leaves out keeps its default. As there, a variable
 * named after a setting's place goes before the file: SUPABASE_AUTH_SITE_URL.
 */
export function readSettings(toml: string, env: Record<string, string | undefined> = process.env): Settings {
  const file = readFile(toml, env);
  const defaults = DEFAULT_SETTINGS;
  const google = file.get('auth.external.google.enabled', flag) === true;
  return {
    api: {
      schemas: file.get('api.schemas', texts) ?? defaults.api.schemas,
      maxRows: file.get('api.max_rows', count) ?? defaults.api.maxRows,
    },
    auth: {
      siteUrl: file.get('auth.site_url', website) ?? defaults.auth.siteUrl,
      redirectUrls: file.get('auth.additional_redirect_urls', texts) ?? defaults.auth.redirectUrls,
      tokenLifetime: file.get('auth.jwt_expiry', count) ?? defaults.auth.tokenLifetime,
      minPasswordLength: file.get('auth.minimum_password_length', count) ?? defaults.auth.minPasswordLength,
      codeLength: file.get('auth.email.otp_length', count) ?? defaults.auth.codeLength,
      codeLifetime: file.get('auth.email.otp_expiry', count) ?? defaults.auth.codeLifetime,
      mailInterval: file.get('auth.email.max_frequency', duration) ?? defaults.auth.mailInterval,
      // One provider can know several apps; their ids stand in one text, with commas between them.
      googleClientIds: google
        ? (file.get('auth.external.google.client_id', text) ?? '').split(/[\s,]+/).filter(Boolean)
        : [],
    },
    storage: { maxFileSize: file.get('storage.file_size_limit', size) ?? defaults.storage.maxFileSize },
    openFunctions: file.names('functions').filter((name) => file.get(`functions.${name}.verify_jwt`, flag) === false),
  };
}

function readFile(toml: string, env: Record<string, string | undefined>) {
  let root: unknown;
  try {
    root = parse(toml);
  } catch (error) {
    if (!(error instanceof TomlError)) throw error;
    throw new Error(`supabase/config.toml, line ${error.line}: ${error.message.split('\n')[0]}`, { cause: error });
  }

  // A missing part on the way gives undefined, but a plain value where a table is needed is a
  // mistake. With email = 5 under auth, the key auth.email.otp_length fails with auth.email named.
  function find(key: string): unknown {
    let at = root;
    const walked: string[] = [];
    for (const part of key.split('.')) {
      if (at === undefined) return undefined;
      if (!isRecord(at)) throw new Error(`supabase/config.toml, ${walked.join('.')}: should be a table`);
      at = at[part];
      walked.push(part);
    }
    return at;
  }
  /** `env(NAME)` stands for a variable; one that is not set counts as left out. */
  const filled = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(filled).filter((item) => item !== undefined);
    const name = typeof value === 'string' ? /^env\((.*)\)$/.exec(value)?.[1] : undefined;
    // An empty variable counts as not set, and inside a list its item is dropped.
    return name === undefined ? value : env[name] || undefined;
  };
  return {
    get<T>(key: string, kind: Kind<T>): T | undefined {
      // The key auth.email.otp_length looks for SUPABASE_AUTH_EMAIL_OTP_LENGTH, and an empty
      // variable lets the file speak. Variables arrive as text, so the kinds below also take
      // numbers, flags and lists in that form.
      const value = env[`SUPABASE_${key.replace(/[.-]/g, '_').toUpperCase()}`] || filled(find(key));
      if (value === undefined) return undefined;
      const read = kind.read(value);
      if (read === undefined) throw new Error(`supabase/config.toml, ${key}: should be ${kind.words}`);
      return read;
    },
    // Lists only what the file itself names, so a variable can open a function only if the file
    // has a table for it. Without the table the list is empty.
    names(key: string): string[] {
      const table = find(key) ?? {};
      if (!isRecord(table)) throw new Error(`supabase/config.toml, ${key}: should be a table`);
      return Object.keys(table);
    },
  };
}

/** A kind of value: how it is read, undefined when it is something else, and how a mistake is told. */
type Kind<T> = { words: string; read(value: unknown): T | undefined };

const text: Kind<string> = { words: 'a text', read: (value) => (typeof value === 'string' ? value : undefined) };
const website: Kind<string> = {
  words: 'an address such as "https://velmora.example"',
  read: (value) =>
    /^https?:\/\//.test(String(value)) && URL.canParse(String(value)) ? String(value).replace(/\/+$/, '') : undefined,
};
const texts: Kind<string[]> = {
  words: 'a list of texts',
  read(value) {
    // A variable can't hold a list, so a text is cut at its commas. Spaces around an item stay
    // part of it.
    const items: unknown = typeof value === 'string' ? value.split(',') : value;
    return Array.isArray(items) && items.every((item): item is string => typeof item === 'string') ? items : undefined;
  },
};
const flag: Kind<boolean> = {
  words: 'true or false',
  read: (value) => (typeof value === 'boolean' ? value : { true: true, false: false }[String(value)]),
};
const count: Kind<number> = {
  words: 'a whole number above 0',
  // Fifteen digits stay below 2 to the power of 53, so Number is exact. Zero, signs and leading
  // zeros are refused.
  read: (value) => (/^[1-9]\d{0,14}$/.test(String(value)) ? Number(value) : undefined),
};
const duration: Kind<number> = {
  words: 'a duration such as "60s" or "1m30s"',
  read(value) {
    if (typeof value !== 'string' || !/^(\d+(\.\d+)?(ms|s|m|h))+$/.test(value)) return undefined;
    const seconds: Record<string, number> = { ms: 0.001, s: 1, m: 60, h: 3600 };
    // 1m30s gives 1 × 60 + 30 × 1 = 90. The pattern has ms before m, or 500ms would count as 500
    // minutes.
    return [...value.matchAll(/([\d.]+)(ms|s|m|h)/g)].reduce(
      (sum, [, number, unit]) => sum + Number(number) * (seconds[unit ?? ''] ?? 0),
      0,
    );
  },
};
const size: Kind<number> = {
  words: 'a size such as "50MiB"',
  read(value) {
    // 50MiB gives 50 and M, which is place 2 in the list, so 50 × 1024 × 1024 = 52428800. MB and M
    // mean the same as MiB here, and a bare number is bytes, as place 0 multiplies by 1.
    const [, number, unit = ''] = /^(\d+(?:\.\d+)?) ?([kmgt]?)(?:i?b)?$/i.exec(String(value)) ?? [];
    return number === undefined
      ? undefined
      : Math.floor(Number(number) * 1024 ** ['', 'k', 'm', 'g', 't'].indexOf(unit.toLowerCase()));
  },
};
