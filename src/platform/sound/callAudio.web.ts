import { createListeners } from '@/listeners';
import type { RouteStatus } from './audioRoutes';
import { playTone } from '../browser/tones';
import type { CallAudio } from './callAudio.types';

/** A page plays where the system sends its sound, and can't move it. To the app that is the loudspeaker. */
const status: RouteStatus = { routes: ['speaker'], selected: 'speaker' };

const listeners = createListeners<[status: RouteStatus]>();
let stopRingback = () => {};
let stopRingtone = () => {};

export const callAudio: CallAudio = {
  soundsBehind: true,

  start: () => queueMicrotask(() => listeners.tell(status)),
  stop({ busyTone } = { busyTone: false }) {
    if (busyTone) playTone('busy', 2);
  },

  onRoutes: listeners.add,
  onInterruption: () => () => {}, // nobody tells a page
  choose: async () => status,
  forceSpeaker: () => {},

  startRingback() {
    stopRingback();
    stopRingback = playTone('ringback');
  },
  stopRingback: () => stopRingback(),
  startRingtone(seconds, [, ...vibration]) {
    stopRingtone();
    stopRingtone = playTone('ringtone', seconds);
    navigator.vibrate?.(vibration); // it begins without a pause
  },
  stopRingtone() {
    stopRingtone();
    navigator.vibrate?.(0);
  },
};
