import { config } from '../config.web';
import type { AppNotification } from '../notifications.types';

/**
 * A push service for pages: hands over every push for an address until released. Null when there is no such service, and
 * a failure when it can't be reached.
 */
export type PushSource = (address: string, receive: (push: AppNotification) => void) => Promise<(() => void) | null>;

/**
 * The backend that serves this page is its push service too, as long as it is one of this repository. A hosted project
 * has none for pages.
 */
export const pushStream: PushSource = async (address, receive) => {
  if (!config.supabaseUrl || new URL(config.supabaseUrl).origin !== location.origin) return null;
  const stream = new EventSource(`/local/pushes.stream?to=${encodeURIComponent(address)}`);
  const close = () => stream.close();
  stream.addEventListener('message', ({ data }) => receive(JSON.parse(data)));
  return new Promise((resolve, reject) => {
    stream.onopen = () => {
      stream.onerror = null; // from now on it mends a broken line by itself
      resolve(close);
    };
    stream.onerror = () => {
      if (stream.readyState === EventSource.CLOSED) return resolve(null); // there was an answer, but no stream
      close();
      reject(new Error('The push service could not be reached.'));
    };
  });
};
