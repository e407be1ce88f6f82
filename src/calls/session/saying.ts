import { report } from '@/backend/client/report';
import { type CallRoad, callTopic } from './callRoad';
import type { CallSignal } from './callSignal';

/** A request that gets no answer must not hold up the others for ever. */
const LONGEST_WAIT_MS = 3_000;

type Relay = (topic: string, event: string, payload: unknown) => Promise<unknown>;

/** Sends what the phones of a call tell one another. */
export function createSaying(relay: Relay): Pick<CallRoad, 'say' | 'sayAside'> {
  let last: Promise<void> = Promise.resolve();

  const send = (callKey: string, message: CallSignal): Promise<void> =>
    relay(callTopic(callKey), 'signal', message).then(
      () => {},
      (error: unknown) => report(error, 'call.signal'),
    );

  return {
    say(callKey, message) {
      const sent = last.then(() => send(callKey, message));
      last = atMost(sent, LONGEST_WAIT_MS);
      return sent;
    },
    sayAside: send,
  };
}

function atMost(work: Promise<void>, ms: number): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, ms);
    void work.finally(() => {
      clearTimeout(timer);
      resolve();
    });
  });
}
