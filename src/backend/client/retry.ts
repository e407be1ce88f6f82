const FIRST_DELAY_MS = 1_000;
const LONGEST_DELAY_MS = 30_000;

/** Of this phone, from its start on. After an outage, phones that wait equally long all come back in the same second. */
const pace = 0.5 + Math.random();

/** How long to wait before joining a channel again, by the number of attempts that failed. */
export function retryDelay(attempt: number): number {
  return pace * Math.min(LONGEST_DELAY_MS, FIRST_DELAY_MS * 2 ** Math.min(Math.max(attempt, 0), 10));
}

/** How long to wait before opening the socket again, by the number of the attempt. */
export const socketDelay = (tries: number): number => pace * ([1_000, 2_000, 5_000][tries - 1] ?? 10_000);

/** Whether a status that a channel reports means that it hears nothing. */
export function isChannelFailure(status: string): boolean {
  return status === 'CHANNEL_ERROR' || status === 'TIMED_OUT' || status === 'CLOSED';
}
