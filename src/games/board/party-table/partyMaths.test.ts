import { expect, it } from 'vitest';
import { bottleAngle, nextSeat, ringAngle, ringOf } from './partyMaths';

it.each<[players: (string | null)[], seat: number, next: number]>([
  [['a', null, 'c'], 1, 3],
  [['a', null, 'c'], 3, 1],
  [['a', null, 'c'], 0, 1],
  [['a', null, 'c'], 2, 3],
  [['a'], 1, 1],
  [[null, null], 1, 0],
  [[], 0, 0],
])('passes %j from seat %i to seat %i', (players, seat, next) => {
  expect(nextSeat(players, seat)).toBe(next);
});

it('always turns the bottle forwards, by whole rounds, to rest at its seat', () => {
  const ring = ringOf(['a', null, 'c', 'd', 'e', null, 'g']);
  const slot = 360 / ring.length;
  let before = 0;
  for (let spins = 1; spins <= 200; spins++) {
    const [seed, index] = [(spins * 7919) % 1000, (spins * 31) % ring.length];
    const angle = bottleAngle(spins, seed, index, ring.length);
    expect(angle - before).toBeGreaterThan(2 * 360);
    const beside = ((angle - ringAngle(index, ring.length) + 180) % 360) - 180;
    expect(Math.abs(beside)).toBeLessThanOrEqual(slot / 4 + 1e-6);
    before = angle;
  }
});
