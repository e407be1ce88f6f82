import type { CrashReports } from './crashReports.types';
import { crashSettings } from './crashSettings';

let library: typeof import('@sentry/browser') | undefined;

/** A page without an address for its reports never loads the library. */
export const crashReports: CrashReports = {
  async start(options) {
    const loaded = await import('@sentry/browser');
    if (!loaded.init(crashSettings(options))) throw new Error('The crash reporting service did not start.');
    library = loaded;
  },
  capture: (error, where) => void library?.captureException(error, { tags: { where } }),
  wrap: (app) => app,
};
