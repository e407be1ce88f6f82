import { inTime } from '@/backend/client/inTime';
import { reopenedAt } from '@/backend/data/reopening';
import { links } from '@/platform/device/links';
import { notifications } from '@/platform/background/notifications';

const OPEN_CHECK_MS = 250;

/** In the link that a development build starts itself with. */
const DEVELOPMENT_CLIENT = 'expo-development-client';

/**
 * Whether a link or a tapped notification opened the app, or the app itself after an update. What can't be told in time
 * counts as no.
 */
export async function openedBySomething(): Promise<boolean> {
  const none = () => null;
  const asked = Promise.all([links.opening().catch(none), notifications.lastTap().catch(none), reopenedAt()]);
  const [link, tap, reopened] = await inTime(asked, OPEN_CHECK_MS).catch(() => [null, null, null]);
  return tap !== null || reopened !== null || (link !== null && !link.includes(DEVELOPMENT_CLIENT));
}
