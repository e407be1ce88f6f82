export type PlayerStatus = 'loading' | 'ready' | 'failed';

export type PlayerEvents = {
  /** A failure comes with what the phone says about it, for the log. */
  onStatus?(status: PlayerStatus, error: string | null): void;
  onPlaying?(playing: boolean): void;
  /** Seconds, at the interval that the player was made with. */
  onTime?(position: number): void;
  /** Reached the end. A looping player never does. */
  onEnd?(): void;
};

/** What sound and video players have in common. Positions are in seconds. */
export type Player = {
  readonly status: PlayerStatus;
  readonly playing: boolean;
  readonly position: number;
  /** 0 until it is known, and for a live stream. */
  readonly duration: number;
  readonly rate: number;
  play(): void;
  pause(): void;
  seek(position: number): Promise<void>;
  /** Voices keep their pitch. */
  setRate(rate: number): void;
  setLooping(on: boolean): void;
  /** Calls back until the returned function is called. */
  listen(events: PlayerEvents): () => void;
  /** Falls silent and gives everything back. Nothing works or calls back afterwards. */
  release(): void;
};

export type PlayerOptions = {
  /** The time between two position reports, 250 unless given. */
  reportEveryMs?: number;
};
