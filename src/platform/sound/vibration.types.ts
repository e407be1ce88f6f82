export type Vibration = {
  /** One vibration of that many milliseconds. */
  start(ms: number): void;
};
