/*
 * Tests how long and for whom an ended ring is remembered, on a clock that the tests set
 * themselves.
 */
import { expect, it } from 'vitest';
import { FinishedRings } from './finishedRings';

const ada = { userId: 'ada', callKey: 'dm:ada:me' };

it('knows a ring for five minutes, and its call for 45 seconds when a push had to make up the id', () => {
  let now = 0;
  const rings = new FinishedRings(() => now);
  // An id made from a push leaves two entries: the id until 300 000 and the call identity until 45
  // 000.
  rings.finish('push:ada:dm:ada:me', ada);
  expect(rings.has('ring-1', ada)).toBe(true);
  expect(rings.has('ring-1', { ...ada, userId: 'noor' })).toBe(false);
  expect(rings.size).toBe(2);
  now = 45_000;
  expect(rings.has('ring-1', ada)).toBe(false);
  expect(rings.has('push:ada:dm:ada:me')).toBe(true);
  // Finished again at 45 000, now without an identity: the five minutes start over and end at
  // exactly 345 000.
  rings.finish('push:ada:dm:ada:me');
  now = 300_000;
  expect(rings.size).toBe(1);
  now = 345_000;
  expect(rings.size).toBe(0);
});

it('takes a cancel for a ring of its sender alone, also when it comes first', () => {
  const rings = new FinishedRings(() => 0);
  rings.cancel('ring-1', 'noor');
  expect(rings.has('ring-1', ada)).toBe(false);
  rings.cancel('ring-1', 'ada');
  expect([rings.has('ring-1', ada), rings.has('ring-2', ada)]).toEqual([true, false]);
});

it('lets somebody call again at once after a ring with an id of its own', () => {
  const rings = new FinishedRings(() => 0);
  // This id isn't made from a push, so no identity is kept.
  rings.finish('ring-1', ada);
  expect(rings.has('ring-2', ada)).toBe(false);
});
