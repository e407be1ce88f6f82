/** A broken link is given up this long after it broke. */
export const RECOVER_GIVE_UP_MS = 20_000;
export const RESTART_EVERY_MS = 5_000;
export const RECOVER_TICK_MS = 1_000;

/** What a call's clock reads while nobody in it can be reached. */
export const RECONNECTING = 'Reconnecting…';

type Recovery = {
  now: number;
  /** When the link broke. */
  since: number;
  lastTry: number | null;
  /** This side makes the link's offers. */
  offers: boolean;
  everUp: boolean;
};

/** What to do about a broken link just now. */
export function recoverStep({ now, since, lastTry, offers, everUp }: Recovery): 'give-up' | 'restart' | 'ask' | 'wait' {
  if (!everUp || now - since >= RECOVER_GIVE_UP_MS) return 'give-up';
  if (lastTry !== null && now - lastTry < RESTART_EVERY_MS) return 'wait';
  return offers ? 'restart' : 'ask';
}

/** A call is cut off once all links that it had are. */
export function callReconnecting(links: readonly { everUp: boolean; recovering: boolean }[]): boolean {
  const known = links.filter(({ everUp }) => everUp);
  return known.length > 0 && known.every(({ recovering }) => recovering);
}
