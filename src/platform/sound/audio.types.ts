import type { Player, PlayerOptions } from '../pictures/player.types';

export type AudioPlayer = Player & {
  /** 0 to 1. */
  setVolume(volume: number): void;
};

export type AudioRecording = {
  /** How loud it is now: decibels below the loudest, which is 0. Null when the phone can't tell. */
  level(): number | null;
  lengthMs(): number;
  /** Ends the recording and gives its MPEG-4 file, or null when the phone has written none. */
  stop(): Promise<string | null>;
};

export type Audio = {
  /** Makes a player for an address or for a sound file of the app, which `require` gives. */
  createAudioPlayer(source: string | number, options?: PlayerOptions): AudioPlayer;
  /** Starts a mono voice recording. The microphone has to be allowed and the audio mode set for recording. */
  startAudioRecording(): Promise<AudioRecording>;
  /**
   * Other apps grow quieter while this one sounds, the phone's silent switch does not matter, and nothing goes to the
   * earpiece. Calls set their own ways, and while one runs this waits for its end.
   */
  setAudioMode(mode: 'playback' | 'recording'): Promise<void>;
};
