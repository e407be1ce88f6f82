export type Vibration = {
  /** One vibration of that many milliseconds, or a pattern of them: pause, vibrate, pause, vibrate and so on. */
  start(pattern: number | readonly number[], repeat?: boolean): void;
  stop(): void;
};
