import { type Href, router } from 'expo-router';
import { reported } from '@/backend/client/report';
import { links } from '@/platform/device/links';
import { inAppPath } from './splitLinks';

/** Opens a link that somebody has sent: an invitation here, all else outside the app. */
export function openLink(url: string): void {
  const path = inAppPath(url);
  if (path) router.navigate(path as Href); // a push would open it twice for two quick taps
  else void links.open(url).catch(reported('chat.link'));
}
