import manager from 'react-native-incall-manager';
import { DeviceEventEmitter } from 'react-native';
import { nativeRoute, parseRouteStatus } from './audioRoutes';
import type { CallAudio } from './callAudio.types';
import { callSound } from './callSound';

/** Plays the tone that ships with the app, not the phone's. */
const bundled = '_BUNDLE_';

export const callAudio: CallAudio = {
  start(media) {
    callSound.set(true);
    manager.start({ media });
  },
  stop({ busyTone } = { busyTone: false }) {
    manager.stop(busyTone ? { busytone: bundled } : undefined);
    callSound.set(false);
  },

  onRoutes(listener) {
    const subscription = DeviceEventEmitter.addListener('onAudioDeviceChanged', (status: unknown) =>
      listener(parseRouteStatus(status)),
    );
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
  startRingtone: (seconds) => manager.startRingtone(bundled, 0, 'playback', seconds),
  stopRingtone: () => manager.stopRingtone(),
};
