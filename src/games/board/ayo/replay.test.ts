/*
 * Checks that a move can be found from two boards alone, and that its replay loses no seeds on the
 * way. Both tests share one move by seat 1 from pit 2, which takes two fours.
 */
import { expect, it } from 'vitest';
import { ayoSowSteps, ayoStart, ayoSweep } from './ayo';
import { findMove, replayOf } from './replay';

const before = [0, 0, 3, 3, 3, 0, 2, 0, 0, 0, 0, 5, 7, 1];
const next = ayoSowSteps(before, 1, 2).board;

it('finds the move behind a change, whatever pit it is told', () => {
  // Pit 7 is empty and so skipped; the told pit only sets which is tried first.
  for (const told of [2, 7, null]) expect(findMove(before, next, told)).toMatchObject({ seat: 1, pit: 2 });
  // A swept board matches no plain sowing, so it gives no move to replay.
  expect(findMove(before, ayoSweep(next), 2)).toBeNull();
  expect(findMove(ayoStart(), next, null)).toBeNull();
});

it('shows each seed where it is, and ends on the board as it is', () => {
  const move = findMove(before, next, 2);
  if (!move) throw new Error('no move');
  const moments = replayOf(before, next, move);
  expect(moments.at(-1)).toMatchObject({ board: next, lit: null, stone: null, gain: { place: 12, isTotal: true } });
  const taken = moments.flatMap(({ gain }) => (gain && !gain.isTotal ? [gain.place] : []));
  expect(taken).toEqual([3, 4]);
  expect(moments.at(-1)?.gain?.seeds).toBe(8);
  // What is in the air or in hand is on no pit; nothing else is ever missing.
  const inAll = before.reduce((sum, seeds) => sum + seeds, 0);
  // Here 3, 2, 2, 2, 1, 1, 1 and 0 seeds are missing in turn.
  for (const { board } of moments) {
    const missing = inAll - board.reduce((sum, seeds) => sum + seeds, 0);
    expect(missing).toBeGreaterThanOrEqual(0);
    expect(missing).toBeLessThanOrEqual(6);
  }
});
