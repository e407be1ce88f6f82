import manager from 'react-native-incall-manager';
import { DeviceEventEmitter } from 'react-native';
import { nativeRoute, parseRouteStatus } from './audioRoutes';
import type { CallAudio } from './callAudio.types';
import { callSound } from './callSound';

/** Plays the tone that ships with the app, not the phone's. */
const bundled = '_BUNDLE_';

/** How many have the phone's sound: a game's voice and the call that ends it overlap. The last one gives it back. */
let holders = 0;

export const callAudio: CallAudio = {
  soundsBehind: false, // a phone soon holds an app there

  start(media) {
    if (holders++ === 0) callSound.set(Date.now());
    manager.start({ media });
  },
  stop({ busyTone } = { busyTone: false }) {
    holders = Math.max(0, holders - 1);
    if (holders > 0) return;
    manager.stop(busyTone ? { busytone: bundled } : undefined);
    callSound.set(null);
  },

  onRoutes(listener) {
    const subscription = DeviceEventEmitter.addListener('onAudioDeviceChanged', (status: unknown) =>
      listener(parseRouteStatus(status)),
    );
    return () => subscription.remove();
  },
  /** Takes only passing losses of the sound for a phone call: others come from what the app itself plays. */
  onInterruption(listener) {
    const subscription = DeviceEventEmitter.addListener('onAudioFocusChange', (change: unknown) => {
      const { eventText } = Object(change);
      if (eventText === 'AUDIOFOCUS_LOSS_TRANSIENT') listener(true);
      if (eventText === 'AUDIOFOCUS_GAIN') listener(false);
    });
    return () => subscription.remove();
  },
  choose: async (route) => parseRouteStatus(await manager.chooseAudioRoute(nativeRoute(route))),
  forceSpeaker(on) {
    manager.setForceSpeakerphoneOn(on);
    // The manager moves the sound only when its own choice changes; this also undoes what the system did meanwhile.
    if (on) manager.setSpeakerphoneOn(true);
  },

  startRingback: () => manager.startRingback(bundled),
  stopRingback: () => manager.stopRingback(),
  startRingtone: (seconds, vibration) => manager.startRingtone(bundled, [...vibration], 'playback', seconds),
  stopRingtone: () => manager.stopRingtone(),
};
