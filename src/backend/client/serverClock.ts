import { timeOf } from '@/backend/models/time';
import { report } from './report';

const RENEW_MS = 600_000;
const SAMPLES = 3;

/** One question for the backend's time: when it was sent and answered by the phone's clock, all in ms. */
type Sample = { sent: number; got: number; server: number };

/** What to add to the phone's clock. The quickest answer tells it best; without a usable one it is null. */
export function clockOffset(samples: readonly Sample[]): number | null {
  const [best] = samples
    .filter(({ sent, got, server }) => got >= sent && Number.isFinite(server))
    .sort((a, b) => a.got - a.sent - (b.got - b.sent));
  return best ? Math.round(best.server - (best.sent + best.got) / 2) : null;
}

/** Tells the backend's time by the phone's clock, once it has measured how far the two are apart. */
export function createServerClock() {
  let offset = 0;
  let measuredAt = -Infinity;
  let measuring: Promise<void> | null = null;

  async function measure(readTime: () => Promise<string>) {
    try {
      const samples: Sample[] = [];
      while (samples.length < SAMPLES) {
        const sent = Date.now();
        const time = await readTime();
        samples.push({ sent, got: Date.now(), server: timeOf(time) });
      }
      const measured = clockOffset(samples);
      if (measured === null) return;
      offset = measured;
      measuredAt = Date.now();
    } catch (error) {
      report(error, 'serverClock.sync');
    }
  }

  return {
    now: () => Date.now() + offset,
    /** How far the backend's clock is ahead of the phone's, in ms. */
    ahead: () => offset,
    /** Takes what an answer tells by the way. It counts only where it proves what was measured wrong. */
    hear(sample: Sample): void {
      const isPossible = offset >= sample.server - sample.got && offset <= sample.server - sample.sent;
      if (!isPossible) offset = clockOffset([sample]) ?? offset;
    },
    /** Measures with a function that asks the backend for its time, unless that was done lately. Never fails. */
    async sync(readTime: () => Promise<string>): Promise<void> {
      const age = Date.now() - measuredAt; // below 0 when the phone's clock was set back since
      if (!measuring && age >= 0 && age < RENEW_MS) return;
      await (measuring ??= measure(readTime).finally(() => (measuring = null)));
    },
  };
}

export const serverClock = createServerClock();

/** The backend's time in ms, against which shared times are compared. The phone's own until `syncServerClock`. */
export const serverNow = serverClock.now;
