import { config } from '../device/config.web';
import type { AppNotification } from '../background/notifications.types';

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
  const url = `/local/pushes.stream?to=${encodeURIComponent(address)}`;
  const { headers } = await fetch(url, { method: 'HEAD' });
  if (headers.get('content-type') !== 'text/event-stream') return null;

  // All windows of a browser share six lines to a server, and a stream takes one for good. So one window listens for all.
  const windows = new BroadcastChannel(url);
  windows.addEventListener('message', ({ data }) => receive(data));
  const release = new AbortController();
  const listen = () =>
    new Promise<void>((done) => {
      const stream = new EventSource(url);
      stream.addEventListener('message', ({ data }) => {
        const push: AppNotification = JSON.parse(data);
        windows.postMessage(push);
        receive(push);
      });
      release.signal.addEventListener('abort', () => {
        stream.close();
        done();
      });
    });
  navigator.locks.request(url, { signal: release.signal }, listen).catch(() => {}); // while another window listened
  return () => {
    release.abort();
    windows.close();
  };
};
