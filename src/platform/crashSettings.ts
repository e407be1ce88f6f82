/*
 * Turns the app's options into those of the crash service: an event loses its user and server name
 * before scrub gets it, and breadcrumbs of touches and navigation are dropped whole.
 */
import type { Breadcrumb, ErrorEvent } from '@sentry/react-native';
import type { CrashReports } from './crashReports.types';

type Options = Parameters<CrashReports['start']>[0];

/** The settings that phone and browser give the service alike. */
export const crashSettings = ({ address, environment, scrub }: Options) => ({
  dsn: address,
  environment,
  sendDefaultPii: false,
  beforeSend: (event: ErrorEvent): ErrorEvent => scrub({ ...event, user: undefined, server_name: undefined }),
  beforeBreadcrumb: (crumb: Breadcrumb): Breadcrumb | null =>
    crumb.category === 'touch' || crumb.category === 'navigation' ? null : scrub(crumb),
});
