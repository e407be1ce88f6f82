import { createStore } from '@/store';

/**
 * Since when a call, or the voice of a game, has the phone's sound; null while none has. Any other audio mode would take
 * the phone out of its mode for calls, with an echo for everybody and the wrong loudspeaker.
 */
export const callSound = createStore<number | null>(null);

/** A phone pauses whatever plays when talk takes its sound. It does so within this time. */
const PAUSES_WITHIN_MS = 3_000;

/** Whether a player that pauses now does so for the talk that has just begun. Browsers pause nothing. */
export const pausesForTalk = (): boolean => Date.now() - (callSound.get() ?? -Infinity) < PAUSES_WITHIN_MS;
