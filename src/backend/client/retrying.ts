import { errorKind } from './humanError';
import { retryDelay } from './retry';

/** Half a minute in all. After that the phone knows that it is offline, and tells when it is back. */
const MOST = 5;

/**
 * Begins work again that the network has failed, after a while each time. Whoever reads once what they have missed would
 * otherwise show the old for good when just that read gets lost.
 */
export function createRetrying(again: () => void) {
  let failures = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = () => clearTimeout(timer);
  return {
    /** To be told of each end of the work; null when it went well. */
    ended(error: unknown) {
      stop();
      if (error === null) failures = 0;
      else if (errorKind(error) === 'offline' && failures < MOST) timer = setTimeout(again, retryDelay(failures++));
    },
    stop,
  };
}
