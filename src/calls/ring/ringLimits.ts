import type { DeclineWords } from '@/backend/models/ring';

export { RING_FOR_MS } from '@/backend/models/ring';
/** How often the caller repeats the ring, and asks what became of it. */
export const RING_EVERY_MS = 2_500;

/** What a call can be declined with, in the order in which it is offered. */
export const DECLINE_WORDS: readonly DeclineWords[] = ["Can't talk", 'Call you back'];
