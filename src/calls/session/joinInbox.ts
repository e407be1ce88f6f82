import { type CallRoad, type Inbox, inboxName } from './callRoad';

const JOIN_TIMEOUT_MS = 12_000;
const JOIN_RETRY_DELAYS_MS = [500, 1_500];

/** The call ended while it was being set up. Nobody needs to hear of it. */
export class CallCancelled extends Error {
  override name = 'CallCancelled';
  constructor() {
    super('The call ended while it was being set up.');
  }
}

export class ChannelRefused extends Error {
  override name = 'ChannelRefused';
  constructor(
    readonly status: string,
    detail?: string,
  ) {
    super(`The call channel said ${status}${detail ? ` (${detail})` : ''}.`);
  }
}

/** Null while the channel may still join. */
export function joinOutcome(status: string): 'joined' | 'refused' | null {
  if (status === 'SUBSCRIBED') return 'joined';
  return ['CHANNEL_ERROR', 'TIMED_OUT', 'CLOSED'].includes(status) ? 'refused' : null;
}

/** How long to wait after a refused attempt, counted from 0; null when another one makes no sense. */
export const joinRetryDelay = (status: string, attempt: number): number | null =>
  status === 'TIMED_OUT' ? null : (JOIN_RETRY_DELAYS_MS[attempt] ?? null);

/** Hears a call. What an earlier call or a preview has left of the same inbox goes first. */
export function createInbox(road: CallRoad, callKey: string, userId: string, hear: (message: unknown) => void) {
  const name = inboxName(callKey, userId);
  let inbox: Inbox | null = null;
  let isClosed = false;
  /** Ends whatever is being waited for. */
  let abort = () => {};

  function still() {
    if (isClosed) throw new CallCancelled();
  }

  /** Waits for an event, for a time at most, or until the inbox is closed. */
  function wait(
    ms: number,
    late: () => Error | null,
    begin?: (settle: (error?: unknown) => void) => void,
  ): Promise<void> {
    return new Promise((resolve, reject) => {
      let isSettled = false;
      const settle = (error?: unknown) => {
        if (isSettled) return; // a channel goes on telling how it is
        isSettled = true;
        clearTimeout(timer);
        abort = () => {};
        if (error) reject(error);
        else resolve();
      };
      const timer = setTimeout(() => settle(late()), ms);
      abort = () => settle(new CallCancelled());
      begin?.(settle);
    });
  }

  async function remove() {
    const held = inbox ?? road.leftInbox(name);
    inbox = null;
    if (!held) return;
    void road.gate.removing(name, held.remove());
    await road.gate.settled(name);
  }

  async function prepare() {
    await road.gate.settled(name);
    still();
    await remove();
    still();
    inbox = road.openInbox(callKey, userId, hear);
    return inbox;
  }

  async function joinOnce() {
    const joining = await prepare();
    const tooLate = () => new Error('The call channel did not open in time.');
    await wait(JOIN_TIMEOUT_MS, tooLate, (settle) => {
      joining
        .join((status, error) => {
          const outcome = joinOutcome(status);
          if (outcome) settle(outcome === 'refused' && new ChannelRefused(status, error?.message));
        })
        .catch(settle);
    });
    still();
  }

  return {
    /** Settles when the inbox hears. Throws `CallCancelled` when it is closed before. */
    async join(): Promise<void> {
      for (let attempt = 0; ; attempt++) {
        try {
          return await joinOnce();
        } catch (error) {
          const delay = error instanceof ChannelRefused ? joinRetryDelay(error.status, attempt) : null;
          if (delay === null || !(error instanceof ChannelRefused)) throw error;
          still();
          await remove();
          console.log(`[velmora] call.join: ${error.status}, retry ${attempt + 1} in ${delay} ms`);
          still();
          await wait(delay, () => null);
        }
      }
    },
    /** Begins to join without waiting for how it goes. */
    async begin(): Promise<void> {
      await (await prepare()).join(() => {});
      still();
    },
    /** Settles when the inbox is gone. */
    close(): Promise<void> {
      isClosed = true;
      abort();
      return inbox ? remove() : Promise.resolve();
    },
  };
}
