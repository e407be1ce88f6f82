/*
 * Passes errors to Sentry on phones once start has run; until then capture does nothing and wrap
 * returns the app unchanged.
 */
import type { CrashReports } from './crashReports.types';
import { crashSettings } from './crashSettings';

/**
 * Required on use, so importing this module doesn't load the library.
 */
const library = (): typeof import('@sentry/react-native') => require('@sentry/react-native');

let isOn = false;

export const crashReports: CrashReports = {
  async start(options) {
    library().init({
      ...crashSettings(options),
      enableAutoPerformanceTracing: false,
      enableUserInteractionTracing: false,
      enableCaptureFailedRequests: false,
    });
    // Set last: if init throws, reporting stays off.
    isOn = true;
  },
  capture(error, where) {
    if (isOn) library().captureException(error, { tags: { where } });
  },
  wrap: (app) => (isOn ? library().wrap(app) : app),
};
