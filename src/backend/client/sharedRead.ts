import { inTime } from './inTime';

/** A read that takes longer holds up no other: the network that it was asked over may be gone. */
const PATIENCE_MS = 5_000;

/**
 * Lets many ask for the same thing at the cost of one. One read runs at a time, and all who ask meanwhile are answered by
 * one more: theirs may be about a change that came too late for the first.
 */
export function createSharedRead<T>(read: () => Promise<T>): () => Promise<T> {
  let free: Promise<unknown> = Promise.resolve();
  let next: Promise<T> | null = null;
  return () =>
    (next ??= free.then(() => {
      next = null;
      const answer = read();
      free = inTime(answer, PATIENCE_MS).catch(() => {});
      return answer;
    }));
}
