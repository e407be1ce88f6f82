import * as library from 'expo-audio';
import type { Audio } from './audio.types';
import { callSound } from './callSound';
import type { PlayerStatus } from '../pictures/player.types';
import { playerListeners } from '../pictures/playerListeners';

export const createAudioPlayer: Audio['createAudioPlayer'] = (source, { reportEveryMs = 250 } = {}) => {
  const player = library.createAudioPlayer(source, { updateInterval: reportEveryMs });
  const { tell, listen, clear } = playerListeners();
  let status: PlayerStatus = 'loading';
  let playing = false;

  const subscription = player.addListener('playbackStatusUpdate', (update) => {
    // Only the update that brings the error has it; those after it look as if the player were loading.
    const now = update.error ? 'failed' : update.isLoaded ? 'ready' : status;
    if (now !== status) {
      status = now;
      tell((events) => events.onStatus?.(now, update.error ?? null));
    }
    if (update.playing !== playing) {
      playing = update.playing;
      tell((events) => events.onPlaying?.(playing));
    }
    if (update.didJustFinish) tell((events) => events.onEnd?.());
    else if (status === 'ready') tell((events) => events.onTime?.(update.currentTime || 0));
  });

  return {
    get status() {
      return status;
    },
    get playing() {
      return player.playing;
    },
    get position() {
      return player.currentTime || 0;
    },
    get duration() {
      return player.duration || 0;
    },
    get rate() {
      return player.playbackRate;
    },
    play: () => player.play(),
    pause: () => player.pause(),
    seek: (position) => player.seekTo(Math.max(0, position)),
    setRate(rate) {
      player.shouldCorrectPitch = true;
      player.setPlaybackRate(rate, 'high');
    },
    setLooping: (on) => void (player.loop = on),
    setVolume: (volume) => void (player.volume = volume),
    listen,
    release() {
      clear();
      subscription.remove();
      player.pause();
      player.remove(); // only takes it off the library's list
      player.release();
    },
  };
};

export const startAudioRecording: Audio['startAudioRecording'] = async () => {
  const { android, ...preset } = library.RecordingPresets.HIGH_QUALITY;
  // The recorder wants the settings for Android among the general ones.
  const settings = { ...preset, ...android, audioSource: 'default', numberOfChannels: 1, bitRate: 48_000 };
  const recorder = new library.AudioModule.AudioRecorder({ ...settings, isMeteringEnabled: true });
  try {
    await recorder.prepareToRecordAsync();
    recorder.record();
  } catch (error) {
    recorder.release();
    throw error;
  }
  return {
    level: () => recorder.getStatus().metering ?? null,
    lengthMs: () => recorder.getStatus().durationMillis,
    async stop() {
      try {
        // The address is in the answer only when the phone could write the file; `recorder.uri` always has one.
        const answer = (await recorder.stop()) as { url?: string } | void;
        return answer?.url ?? null;
      } finally {
        recorder.release();
      }
    },
  };
};

type Mode = Parameters<Audio['setAudioMode']>[0];

const apply = (mode: Mode) =>
  library.setAudioModeAsync({
    allowsRecording: mode === 'recording',
    playsInSilentMode: true,
    interruptionMode: 'duckOthers',
    shouldRouteThroughEarpiece: false,
  });

/** The mode that was asked for during a call. It is set when the call has ended. */
let waiting: { mode: Mode; stop(): void } | null = null;

export const setAudioMode: Audio['setAudioMode'] = async (mode) => {
  if (!callSound.get()) {
    waiting?.stop();
    waiting = null;
    return apply(mode);
  }
  const stop = waiting?.stop ?? callSound.subscribe(() => setTimeout(applyWaiting));
  waiting = { mode, stop };
};

/** Runs a moment after a call has let go of the sound: one that only looks for headsets again takes it back at once. */
function applyWaiting() {
  if (!waiting || callSound.get()) return;
  const { mode, stop } = waiting;
  waiting = null;
  stop();
  apply(mode).catch(() => {}); // the next one to play or record asks again
}
