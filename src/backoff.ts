/** Failed attempts after which whatever waits to be sent is given up. */
export const MAX_TRIES = 8;

const FIRST_MS = 3_000;
const LONGEST_MS = 300_000;

/** How long to wait after so many failed attempts. */
export const backoffMs = (tries: number): number => Math.min(LONGEST_MS, FIRST_MS * 2 ** Math.max(0, tries - 1));

/**
 * Whether the time for another attempt has come after so many. When it is further off than that wait can be, the phone's
 * clock has been put back since it was set, by a minute or by hours.
 */
export const isDue = (at: number, now: number, tries: number): boolean =>
  at <= now || (at > now + backoffMs(tries) && at !== Infinity);
