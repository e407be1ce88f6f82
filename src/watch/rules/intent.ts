/** Whether a room means to be playing, from where, and whose decision that is. Every phone follows the newest one. */
export type WatchIntent = {
  playing: boolean;
  /** Seconds, where the room was at `stampMs`. */
  at: number;
  /** Each decision is one higher than what it was made over. */
  v: number;
  /** A user id; empty when nobody has decided yet. */
  by: string;
  /** By this phone's own clock. */
  stampMs: number;
};
