export const twoDigits = (n: number): string => String(n).padStart(2, '0');

/** Hours and minutes, or minutes and seconds, as in 07:05. */
export const clock = (first: number, second: number): string => `${twoDigits(first)}:${twoDigits(second)}`;

/** Seconds as in 7:05. The minutes go on past an hour. */
export const minuteClock = (seconds: number): string => `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}`;

/** Seconds as in 1:07:05. */
export const hourClock = (seconds: number): string =>
  `${Math.floor(seconds / 3600)}:${clock(Math.floor(seconds / 60) % 60, seconds % 60)}`;

/** The length of a recording: seconds as in 7:05, and from an hour on as in 1:07:05. */
export const lengthClock = (seconds: number): string => (seconds < 3600 ? minuteClock(seconds) : hourClock(seconds));

/** The whole seconds that a time still has. The last one counts until it is over. */
export const secondsIn = (ms: number): number => Math.max(0, Math.ceil(ms / 1000));

/** The same as in 1:05. */
export const leftClock = (ms: number): string => minuteClock(secondsIn(ms));
