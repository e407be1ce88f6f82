/*
 * Pins down the pure rules of the party table with worked cases: who sits next, where the bottle
 * points and rests, who may act, and which line and tier are shown. The boards are plain number
 * lists, read by place, and the expected angles are exact results of the formula.
 */
import { expect, it } from 'vitest';
import {
  bottleAngle,
  bottleTarget,
  canAnswer,
  canChoose,
  canSpin,
  effectiveTier,
  lastTurnLine,
  nextSeat,
  type PartyGame,
  ringAngle,
  ringOf,
} from './partyMaths';

// Seats 1 and 3 are taken in the first rows, so 3 wraps round to 1, and 0, being nobody, leads to
// the first taken seat. A player alone follows himself.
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
  // The ring is [1, 3, 4, 5, 7], so a slot is 72 degrees and the bottle may rest up to 18 beside
  // its middle.
  const ring = ringOf(['a', null, 'c', 'd', 'e', null, 'g']);
  const slot = 360 / ring.length;
  let before = 0;
  for (let spins = 1; spins <= 200; spins++) {
    const [seed, index] = [(spins * 7919) % 1000, (spins * 31) % ring.length];
    const angle = bottleAngle(spins, seed, index, ring.length);
    expect(angle - before).toBeGreaterThan(2 * 360);
    // Adding 180 before the remainder and taking it off after gives a signed offset, so a rest
    // just short of the middle reads as -3, not 357. For the first spin, 1515.6 gives 3.6.
    const beside = ((angle - ringAngle(index, ring.length) + 180) % 360) - 180;
    expect(Math.abs(beside)).toBeLessThanOrEqual(slot / 4 + 1e-6);
    before = angle;
  }
});

const table = (kind: 'bottle' | 'truthdare', board: number[], players: (string | null)[] = ['ada', 'noor']) => ({
  kind,
  status: 'active' as const,
  players,
  turn: 'ada',
  board,
});

it('lets only the one in turn act, each thing at its stage', () => {
  // Three digits, for spin, choose and answer: '010' means that only choosing is allowed.
  const abilities = (party: PartyGame, me: string | null) =>
    [canSpin(party, me), canChoose(party, me), canAnswer(party, me)].map(Number).join('');
  expect([0, 1, 2].map((stage) => abilities(table('bottle', [stage]), 'ada'))).toEqual(['100', '010', '001']);
  expect(abilities(table('truthdare', [0]), 'ada')).toBe('000');
  for (const stage of [0, 1, 2]) {
    const bottle = table('bottle', [stage]);
    // With nobody in turn and nobody signed in, null would equal null, so the rule has to refuse a
    // null user first.
    expect([abilities(bottle, 'noor'), abilities({ ...bottle, turn: null }, null)]).toEqual(['000', '000']);
    expect(abilities({ ...bottle, status: 'abandoned' }, 'ada')).toBe('000');
  }
});

it.each<[last: number, seat: number, line: string | null]>([
  [1, 1, 'You answered.'],
  [2, 2, 'Noor did the dare.'],
  [3, 3, 'Someone passed.'],
  [3, 0, null],
  [0, 1, null],
])('tells the last turn (%i of seat %i): %s', (last, seat, line) => {
  const names: Record<string, string> = { ada: 'You', noor: 'Noor' };
  const board = [1, 0, 0, 0, 0, 0, 0, 0, last, seat];
  expect(lastTurnLine(table('truthdare', board), (id) => names[id ?? ''] ?? 'Someone')).toBe(line);
});

it('never points the bottle at the spinner, and knows where it rests', () => {
  // Without seat 1 the others are [2, 3, 4], and 5 % 3 picks the last. With no others the
  // remainder is NaN, which finds no seat and falls back to 0.
  expect([bottleTarget(5, ['a', 'b', 'c', 'd'], 1), bottleTarget(5, ['a', null], 1)]).toEqual([4, 0]);
  // The first is 3 rounds less a quarter of a 90 degree slot: 1080 - 22.5. The second is 10
  // rounds, 180 and -18; the third 5 rounds, 120 and +30.
  expect([bottleAngle(1, 0, 0, 4), bottleAngle(2, 7, 2, 4), bottleAngle(1, 62, 1, 3)]).toEqual([1057.5, 3762, 1950]);
});

it('is spicy only when both of a couple want it', () => {
  expect(effectiveTier('couple', 'bold', 2, 2)).toBe('spicy');
  expect(effectiveTier('couple', 'bold', 1, 2)).toBe('bold');
  expect(effectiveTier('friends', 'spicy', 2, 2)).toBe('friendly');
});
