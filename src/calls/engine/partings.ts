import { isRefusal } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { createRetrying } from '@/backend/client/retrying';
import type { AccountStorage } from '@/backend/data/accountStorage';
import { fieldsOf, listOf, numberOf, textOf } from '@/backend/models/fields';
import { createTurns } from '@/turns';
import { isOver } from '../session/callPhase';
import type { CallState } from '../session/callState';

/** A phone in a call, or one that has left it. `seconds` is how long it has talked; null when it never did. */
export type Parting = { key: string; device: string; seconds: number | null };

const KEPT = 'velmora.call.partings';
const NOTE_EVERY_S = 15;
/** So long the goodbye itself has to arrive: it knows more. */
const AFTER_MS = 3_000;

/**
 * Lets the backend know in any case that this phone has left a call, or the call would go on there for hours: the goodbye of
 * an app that was killed, or had no network, never came.
 */
export function createPartings(
  storage: Pick<AccountStorage, 'read' | 'write'>,
  tell: (left: Parting) => Promise<void>,
) {
  const [storing, telling] = [createTurns(), createTurns()];
  const open = new Map<string, Parting>();
  const left = new Map<string, Parting>();
  const timers = new Set<ReturnType<typeof setTimeout>>();
  let isClosed = false;

  function keep() {
    const write = () => storage.write(KEPT, JSON.stringify([...left.values(), ...open.values()]));
    void storing(write).catch(() => {});
  }

  /** Not while the user talks to the same people again. */
  const isDue = ({ key }: Parting) => !isClosed && ![...open.values()].some((call) => call.key === key);

  async function settle() {
    for (const parting of left.values()) {
      if (!isDue(parting)) continue;
      try {
        await tell(parting);
      } catch (error) {
        if (!isRefusal(error)) return retrying.ended(error);
        report(error, 'call.left');
      }
      left.delete(parting.device);
      keep();
    }
    retrying.ended(null);
  }
  const look = () => void telling(settle);
  const retrying = createRetrying(look);

  return {
    look,
    /** Tells what the app could not say before it was closed. */
    start() {
      void storing(async () => {
        for (const parting of partingsIn(await storage.read(KEPT).catch(() => null))) left.set(parting.device, parting);
        look();
      });
    },
    /** Hears of each state of each call. */
    note(key: string, device: string, { phase, everConnected, seconds }: CallState) {
      const before = open.get(device);
      const now = { key, device, seconds: everConnected ? seconds : null };
      if (!isOver(phase)) {
        const isNews =
          before?.seconds == null ? before?.seconds !== now.seconds : seconds >= before.seconds + NOTE_EVERY_S;
        if (!isNews) return;
        open.set(device, now);
        return keep();
      }
      if (phase !== 'ended' || !open.delete(device)) return;
      left.set(device, now);
      keep();
      const timer = setTimeout(() => {
        timers.delete(timer);
        look();
      }, AFTER_MS);
      timers.add(timer);
    },
    stop() {
      isClosed = true;
      retrying.stop();
      timers.forEach(clearTimeout);
    },
  };
}

function partingsIn(stored: string | null): Parting[] {
  try {
    return listOf(JSON.parse(stored ?? '[]')).flatMap((one) => {
      const { key, device, seconds } = fieldsOf(one);
      const [known, phone] = [textOf(key), textOf(device)];
      return known && phone ? [{ key: known, device: phone, seconds: numberOf(seconds) }] : [];
    });
  } catch {
    return [];
  }
}
