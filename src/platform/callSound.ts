import { createStore } from '@/store';

/**
 * Whether a call has the phone's sound. Any other audio mode would take the phone out of its mode for calls, with an echo
 * for everybody and the wrong loudspeaker.
 */
export const callSound = createStore(false);
