import { errorKind } from './humanError';
import { report } from './report';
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
      const isLost = error !== null && errorKind(error) === 'offline' && failures < MOST;
      if (isLost) timer = setTimeout(again, retryDelay(failures++));
      else failures = 0; // whoever begins the work next gets as much patience
    },
    stop,
  };
}

/** Reads for whoever may have missed something, and hands over the newest answer alone. What the network loses is read again. */
export function createCatchingUp<Answer>(read: () => Promise<Answer>, take: (answer: Answer) => void, where: string) {
  let newest = 0;
  const retrying = createRetrying(() => void run());

  async function run() {
    const mine = ++newest;
    try {
      const answer = await read();
      if (mine !== newest) return;
      retrying.ended(null);
      take(answer);
    } catch (error) {
      report(error, where);
      if (mine === newest) retrying.ended(error);
    }
  }

  return {
    read: () => void run(),
    stop() {
      newest++;
      retrying.stop();
    },
  };
}
