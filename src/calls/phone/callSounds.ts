import { attempt, report } from '@/backend/client/report';
import { RING_VIBRATION } from '@/backend/push/channels';
import { haptic, soundsOn } from '@/backend/push/sounds';
import { createAudioPlayer, setAudioMode } from '@/platform/sound/audio';
import { callAudio } from '@/platform/sound/callAudio';
import connectSound from '../../../assets/sounds/velmora_connect.wav';
import { RING_FOR_MS } from '../ring/ringLimits';

const CONNECT_VOLUME = 0.6;

/** What a caller hears while the other phone rings. */
export const startRingback = () => attempt('sounds.ringback', callAudio.startRingback);
export const stopRingback = () => attempt('sounds.ringback.stop', callAudio.stopRingback);

/** The ring of a call that comes in. It sounds whatever the user's choice about sounds. */
export function startRingtone(): void {
  attempt('ring.start', () => callAudio.startRingtone(RING_FOR_MS / 1000, RING_VIBRATION));
}

export const stopRingtone = () => attempt('ring.stop', callAudio.stopRingtone);

/** Says that the other one is there now. */
export function playConnect(): void {
  if (!soundsOn()) return;
  haptic('light');
  attempt('sounds.connect', () => {
    const player = createAudioPlayer(connectSound);
    player.listen({
      onEnd: () => player.release(),
      onStatus(status, error) {
        if (status !== 'failed') return;
        report(new Error(error ?? 'It could not be played.'), 'sounds.connect');
        player.release();
      },
    });
    player.setVolume(CONNECT_VOLUME);
    player.play();
  });
}

let hasBase = false;

/** How the app sounds among others, once a run: those grow quieter, and nothing goes to the earpiece. */
export function setBaseAudioMode(): void {
  if (hasBase) return;
  hasBase = true;
  setAudioMode('playback').catch(() => {}); // whatever plays next asks again
}
