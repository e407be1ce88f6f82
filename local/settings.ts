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
