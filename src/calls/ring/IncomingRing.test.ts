/*
 * Runs IncomingRing on a clock that the test moves by hand. The hardware and the expiry write to
 * one list, which shows that the sound stops before the expiry is told.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { IncomingRing } from './IncomingRing';
import { RING_EVERY_MS, RING_FOR_MS } from './ringLimits';

// Fake timers replace Date as well, so the interval and the clock that IncomingRing reads move
// together.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function phone() {
  const heard: string[] = [];
  const ring = new IncomingRing<{ ringId: string; name?: string }>(
    { start: ({ ringId }) => heard.push(`start ${ringId}`), stop: () => heard.push('stop') },
    ({ ringId }) => heard.push(`expire ${ringId}`),
    { forMs: RING_FOR_MS, quietMs: 3 * RING_EVERY_MS },
  );
  return { ring, heard };
}

const seconds = (count: number) => vi.advanceTimersByTime(count * 1000);

// Silence counts from the last time it was heard, at 7 seconds: at 14 it has lasted seven and the
// ring lives, at 16 it has lasted nine and the ring is over.
it('ends once its caller has fallen silent, and at the latest after its time', () => {
  const { ring, heard } = phone();
  ring.take({ ringId: 'a' });
  seconds(7);
  expect(ring.heard('another')).toBe(false);
  expect(ring.heard('a')).toBe(true);
  seconds(7);
  expect(ring.current?.ringId).toBe('a');
  seconds(2);
  expect(heard).toEqual(['start a', 'stop', 'expire a']);

  ring.take({ ringId: 'b' });
  // Eight steps of 5 seconds keep the silence short, so only the whole length can end this ring:
  // it still lives at 40 seconds and ends at 41.
  for (let i = 0; i < 8; i++) {
    seconds(5);
    ring.adopt({ ringId: 'b', name: 'Ada' });
  }
  expect(ring.current).toEqual({ ringId: 'b', name: 'Ada' });
  seconds(1);
  expect(heard.slice(3)).toEqual(['start b', 'stop', 'expire b']);
  expect(vi.getTimerCount()).toBe(0);
});

// Until it is first heard again, silence doesn't count against such a ring, only its whole length.
// After that the usual limit holds, and nine silent seconds end it.
it('gives a ring that came by push its time to repeat', () => {
  const { ring, heard } = phone();
  ring.take({ ringId: 'a' }, { awaitRepeat: true });
  seconds(40);
  expect(ring.current).not.toBeNull();
  seconds(1);
  expect(heard).toEqual(['start a', 'stop', 'expire a']);
  ring.take({ ringId: 'b' }, { awaitRepeat: true });
  ring.heard('b');
  seconds(9);
  expect(ring.current).toBeNull();
});

it('makes way for another ring without a word, and tells when a phone has slept through its end', () => {
  const { ring, heard } = phone();
  ring.take({ ringId: 'a' });
  ring.take({ ringId: 'b' });
  expect(heard).toEqual(['start a', 'stop', 'start b']);
  expect(ring.stale()).toBe(false);
  // Moves the clock without running any timer, as when a phone sleeps.
  vi.setSystemTime(Date.now() + 41_000);
  expect(ring.stale()).toBe(true);
  expect(ring.clear()).toEqual({ ringId: 'b' });
  expect([ring.clear(), ring.adopt({ ringId: 'b' }), ring.stale()]).toEqual([null, false, false]);
  expect(heard).toHaveLength(4);
});
