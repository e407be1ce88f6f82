import { fieldsOf, numberOf } from '@/backend/models/fields';
import { leftClock } from '@/clock';

/** After so many wrong PINs, and after as many again, there is a wait. */
export const TRIES_PER_BATCH = 5;
export const FIRST_WAIT_MS = 30_000;
export const LONGEST_WAIT_MS = 15 * 60_000;

/** The wrong PINs since the last right one. */
export type LockTries = {
  failures: number;
  /** Before this time no PIN is checked; 0 when there was no wait. */
  until: number;
};

export const NO_TRIES: LockTries = { failures: 0, until: 0 };

/** The wait that so many wrong PINs call for: twice as long with each batch. */
export function waitAfter(failures: number): number {
  const batches = Math.floor(failures / TRIES_PER_BATCH);
  return batches === 0 ? 0 : Math.min(FIRST_WAIT_MS * 2 ** (batches - 1), LONGEST_WAIT_MS);
}

export function afterFailure({ failures, until }: LockTries, now: number): LockTries {
  const next = failures + 1;
  return { failures: next, until: next % TRIES_PER_BATCH === 0 ? now + waitAfter(next) : until };
}

/** Never longer than the longest wait, however the phone's clock was changed. */
export const waitLeft = ({ until }: LockTries, now: number): number =>
  Math.max(0, Math.min(until - now, LONGEST_WAIT_MS));

export const triesLeft = ({ failures }: LockTries): number => TRIES_PER_BATCH - (failures % TRIES_PER_BATCH);

/** A count that was stored. A damaged one is clean. */
export function parseTries(value: unknown): LockTries {
  const { failures, until } = fieldsOf(value);
  return {
    failures: Math.floor(Math.max(0, numberOf(failures) ?? 0)),
    until: Math.max(0, numberOf(until) ?? 0),
  };
}

/** As in "0:30". */
export const waitWords = leftClock;

/** What stands where PINs are asked for while a wait runs. */
export const waitLine = (ms: number): string => `Too many wrong PINs. Try again in ${waitWords(ms)}.`;
