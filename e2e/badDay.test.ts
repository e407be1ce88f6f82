/*
 * Lives through each chosen day on one shared morning; a day passes when it reports no faults.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { liveThrough } from './badDay/day';
import { type Morning, wakeUp } from './badDay/morning';

/** `BAD_DAY=17` is another day, `BAD_DAY=100-150` are many. */
const [first = 4, last = first] = (process.env.BAD_DAY ?? '4').split('-').map(Number);
/**
 * Both ends count: 100-150 makes 51 days, and 17 alone makes one, as `last` falls back to `first`.
 */
const days = Array.from({ length: last - first + 1 }, (_, at) => first + at);

let morning: Morning;
beforeAll(async () => void (morning = await wakeUp()));
afterAll(() => morning.end());

it.each(days)(
  'loses, doubles and betrays nothing on a day on which everything goes wrong (BAD_DAY=%i)',
  async (seed) => {
    expect(await liveThrough(seed, morning)).toEqual([]);
  },
);
