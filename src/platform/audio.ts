/*
 * Puts expo-audio behind the app's own player, recorder and audio mode. A player's getters read
 * the library's live values, while `listen` turns its stream of status updates into separate
 * events for status, playing, time and end. Both sides meet in `failed`, which the updates write
 * and `status` reads. A recording is handed out only once it runs, and its `stop` also ends the
 * recorder's life.
 */
import * as library from 'expo-audio';
import type { Audio } from './audio.types';
import type { PlayerStatus } from './player.types';

export const createAudioPlayer: Audio['createAudioPlayer'] = (source, { reportEveryMs = 250 } = {}) => {
  const player = library.createAudioPlayer(source, { updateInterval: reportEveryMs });
  const releases = new Set<() => void>();
  // Shared by all listeners of this player. An update without an error sets it back to false.
  let failed = false;

  return {
    get status(): PlayerStatus {
      if (failed) return 'failed';
      return player.isLoaded ? 'ready' : 'loading';
    },
    get playing() {
      return player.playing;
    },
    get position() {
      // The library's number can be NaN or missing before the sound has loaded; both become 0.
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
    // Going back 10 seconds from second 4 asks for -6 and lands on 0. The end is not clamped here.
    seek: (position) => player.seekTo(Math.max(0, position)),
    setRate(rate) {
      player.shouldCorrectPitch = true;
      player.setPlaybackRate(rate, 'high');
    },
    setLooping: (on) => void (player.loop = on),
    setVolume: (volume) => void (player.volume = volume),
    listen(events) {
      // Each listener starts from these values, so one that joins a loaded, playing player still
      // hears 'ready' and `true` with its first update.
      let status: PlayerStatus = 'loading';
      let playing = false;
      const subscription = player.addListener('playbackStatusUpdate', (update) => {
        failed = update.error !== null && update.error !== undefined;
        // An update that is neither failed nor loaded keeps the earlier status, so 'ready' does
        // not fall back to 'loading'.
        const now: PlayerStatus = failed ? 'failed' : update.isLoaded ? 'ready' : status;
        if (now !== status) events.onStatus?.((status = now), update.error ?? null);
        if (failed) return;
        if (update.playing !== playing) events.onPlaying?.((playing = update.playing));
        // The update that finishes the sound reports the end in place of a time.
        if (update.didJustFinish) events.onEnd?.();
        else events.onTime?.(update.currentTime || 0);
      });
      const release = () => {
        subscription.remove();
        releases.delete(release);
      };
      releases.add(release);
      return release;
    },
    release() {
      // Each call deletes its own entry, which a Set allows during the loop. Listeners go first,
      // so they don't hear the pause below.
      for (const release of releases) release();
      player.pause();
      player.remove();
    },
  };
};

export const startAudioRecording: Audio['startAudioRecording'] = async () => {
  const { android, ...preset } = library.RecordingPresets.HIGH_QUALITY;
  // The recorder takes the settings of its system among the others.
  const settings = { ...preset, ...android, audioSource: 'default', numberOfChannels: 1, bitRate: 48_000 };
  // Without metering switched on, `level` would have no value to give.
  const recorder = new library.AudioModule.AudioRecorder({ ...settings, isMeteringEnabled: true });
  try {
    await recorder.prepareToRecordAsync();
    recorder.record();
  } catch (error) {
    // The caller gets no handle when preparing or starting fails, so nobody else could release the
    // recorder.
    recorder.release();
    throw error;
  }
  return {
    level: () => recorder.getStatus().metering ?? null,
    lengthMs: () => recorder.getStatus().durationMillis,
    async stop() {
      try {
        await recorder.stop();
        // Read before `finally` releases the recorder. An empty address counts as no recording.
        return recorder.uri || null;
      } finally {
        recorder.release();
      }
    },
  };
};

export const setAudioMode: Audio['setAudioMode'] = (mode) =>
  library.setAudioModeAsync({
    allowsRecording: mode === 'recording',
    playsInSilentMode: true,
    interruptionMode: 'duckOthers',
    shouldRouteThroughEarpiece: false,
  });
