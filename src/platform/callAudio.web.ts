/*
 * Gives the app its call sounds in a page. Listeners hear of one fixed route when a call starts,
 * and each ringing tone is kept as the function that stops it, so starting it again ends the one
 * before.
 */
import type { RouteStatus } from './audioRoutes';
import type { CallAudio } from './callAudio.types';
import { playTone } from './tones.web';

/** A page plays where the system sends its sound, and can't move it. To the app that is the loudspeaker. */
const status: RouteStatus = { routes: ['speaker'], selected: 'speaker' };

const listeners = new Set<(status: RouteStatus) => void>();
let stopRingback = () => {};
let stopRingtone = () => {};

export const callAudio: CallAudio = {
  // Listeners are told after the caller's running code, so one added right after start hears it
  // too.
  start: () =>
    queueMicrotask(() => {
      for (const hear of listeners) hear(status);
    }),
  stop({ busyTone } = { busyTone: false }) {
    if (busyTone) playTone('busy', 2);
  },

  onRoutes(listener) {
    // A new function for each registration lets the same listener be added twice, and each release
    // removes only its own.
    const hear = (now: RouteStatus) => listener(now);
    listeners.add(hear);
    return () => void listeners.delete(hear);
  },
  choose: async () => status,
  forceSpeaker: () => {},

  startRingback() {
    stopRingback();
    stopRingback = playTone('ringback');
  },
  stopRingback: () => stopRingback(),
  startRingtone(seconds) {
    stopRingtone();
    stopRingtone = playTone('ringtone', seconds);
  },
  stopRingtone: () => stopRingtone(),
};
