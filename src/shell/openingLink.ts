import { report } from '@/backend/client/report';
import { reopenedAt } from '@/backend/data/reopening';
import { isCallLaunch, offerRingIntent, ringIntentFromUrl } from '@/calls/ringIntent';

/**
 * Sees every link that the system opens the app with, before its screen opens, and answers the address to open; null
 * stays where the app is. A link of the phone's own ring screen opens none: it tells what the user did there.
 */
export async function redirectSystemPath({
  path,
  initial,
}: {
  path: string;
  initial: boolean;
}): Promise<string | null> {
  const reopened = initial ? await reopenedAt() : null;
  if (reopened !== null) return reopened; // the link was followed before the restart
  if (!isCallLaunch(path)) return path;
  try {
    const intent = ringIntentFromUrl(path);
    if (intent) offerRingIntent(intent);
  } catch (error) {
    report(error, 'call.launch');
  }
  return initial ? '/' : null;
}
