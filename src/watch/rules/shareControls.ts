/** What a viewer knows of the player of whoever shares their screen. Positions are in seconds. */
export type ScreenClock = {
  at: number;
  playing: boolean;
  /** The duration, once it is known. */
  d: number | null;
  v: number;
  /** There is something on that player. */
  item: boolean;
  /** The app is in front there. */
  front: boolean;
  heardMs: number;
};

export type ShareState = 'none' | 'waiting' | 'quiet' | 'nothing-on' | 'ready' | 'away';
