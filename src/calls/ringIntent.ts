import { textOf } from '@/backend/models/fields';
import type { PushData } from '@/backend/models/push';
import { createListeners } from '@/listeners';

export const RING_INTENT_FOR_MS = 45_000;
const AHEAD_MS = 60_000; // the clock that wrote the link may run before this one
const LONGEST_NONCE = 64;

/**
 * What the user did on the phone's own ring screen. It comes with a link, which anybody can write: it asks for
 * something, and whoever takes it answers only a ring that the app knows of already.
 */
export type RingIntent = {
  action: 'answer' | 'open';
  data: PushData;
  /** The native side can confirm that it gave this out. */
  nonce: string | null;
};

const RING_FIELDS = ['roomId', 'callKey', 'mode', 'media', 'from', 'ringId', 'who'] as const;

export const isCallLaunch = (link: string): boolean => /[?&]launch=call(&|$)/.test(link);

export function ringIntentFromUrl(link: string, now = Date.now()): RingIntent | null {
  const query = new URLSearchParams(/\?(.*)/s.exec(link)?.[1]);
  const action = query.get('ring');
  if (query.get('launch') !== 'call' || (action !== 'answer' && action !== 'open')) return null;
  const age = now - Number(query.get('at'));
  if (!(age <= RING_INTENT_FOR_MS && age >= -AHEAD_MS)) return null;
  const data: PushData = { kind: 'call' };
  for (const field of RING_FIELDS) {
    const value = query.get(field);
    if (value) data[field] = value;
  }
  return { action, data, nonce: textOf(query.get('nonce'), LONGEST_NONCE) };
}

/** Whether the native side confirms that the intent is its own. */
export function ringIntentTrusted({ nonce }: RingIntent, isGenuine: (nonce: string) => unknown): boolean {
  try {
    return nonce !== null && isGenuine(nonce) === true;
  } catch {
    return false;
  }
}

let offered: RingIntent | null = null;
const listeners = createListeners<[intent: RingIntent]>();

/** Leaves it for whoever answers calls, in place of one that is still there. */
export function offerRingIntent(intent: RingIntent): void {
  offered = intent;
  listeners.tell(intent);
}

export function takeRingIntent(): RingIntent | null {
  const intent = offered;
  offered = null;
  return intent;
}

/** Answers the release. */
export const onRingIntent = listeners.add;
