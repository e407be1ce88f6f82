import type { Breadcrumb, ErrorEvent } from '@sentry/react-native';
import type { CrashReports } from './crashReports.types';

type Options = Parameters<CrashReports['start']>[0];

/** What the user did, as phones and browsers name it. Its words tell what stood on the screen. */
const isPrivate = ({ category = '' }: Breadcrumb) => /^(touch|navigation|ui\..*)$/.test(category);

/** The settings that phone and browser give the service alike. A browser's request is the address of the page. */
export const crashSettings = ({ address, environment, scrub }: Options) => ({
  dsn: address,
  environment,
  sendDefaultPii: false,
  beforeSend: (event: ErrorEvent): ErrorEvent =>
    scrub({ ...event, user: undefined, server_name: undefined, request: undefined }),
  beforeBreadcrumb: (crumb: Breadcrumb): Breadcrumb | null => (isPrivate(crumb) ? null : scrub(crumb)),
});
