import type { AudioRoute, RouteStatus } from './audioRoutes';

export type CallAudio = {
  /** Whether a ring sounds on once the app is behind another. */
  readonly soundsBehind: boolean;

  /** Takes the phone's sound over for a call. A video call starts on the loudspeaker. */
  start(media: 'audio' | 'video'): void;
  /** Gives it back, after the busy tone if that is asked for. */
  stop(options?: { busyTone: boolean }): void;

  /** Hears what audio devices there are, on every change, until released. */
  onRoutes(listener: (status: RouteStatus) => void): () => void;
  /** Hears when an ordinary phone call takes the sound, and when it gives it back, until released. */
  onInterruption(listener: (isInterrupted: boolean) => void): () => void;
  /** Moves the sound, and tells where it then is. */
  choose(route: AudioRoute): Promise<RouteStatus>;
  /** Turns the loudspeaker on or off whatever else is connected. */
  forceSpeaker(on: boolean): void;

  /** What a caller hears while the other phone rings. */
  startRingback(): void;
  stopRingback(): void;
  /**
   * What the called phone plays, for at most so many seconds, and how it vibrates, once: pause, vibrate, pause and so on, in
   * milliseconds. A phone that is set to silence does neither.
   */
  startRingtone(seconds: number, vibration: readonly number[]): void;
  stopRingtone(): void;
};
