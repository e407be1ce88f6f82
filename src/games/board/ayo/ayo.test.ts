import { expect, it } from 'vitest';
import { ayoLegal, ayoSowSteps, ayoStart } from './ayo';

it('sows on until the last seed falls into an empty pit, and takes every four', () => {
  // From pit 0: one seed each into 1 to 3, which makes four of pit 3, then on with the two in pit 4.
  const { board, steps } = ayoSowSteps([4, 0, 0, 3, 1, 0, 0, 5, 0, 0, 0, 0, 2, 1], 1, 0);
  expect(board).toEqual([0, 1, 1, 0, 0, 1, 1, 5, 0, 0, 0, 0, 6, 1]);
  expect(steps.map(({ pit, kind }) => `${kind} ${pit}`)).toEqual([
    'sow 1',
    'sow 2',
    'sow 3',
    'capture 3',
    'sow 4',
    'lift 4',
    'sow 5',
    'sow 6',
  ]);
});

it('keeps all seeds from every first move, and offers only a seat its own', () => {
  for (const seat of [1, 2]) {
    for (const pit of ayoLegal(ayoStart(), seat)) {
      expect(ayoSowSteps(ayoStart(), seat, pit).board.reduce((sum, seeds) => sum + seeds)).toBe(48);
    }
  }
  expect(ayoLegal([1, 0, 0, 0, 0, 2, 0, 3, 0, 0, 0, 0], 2)).toEqual([7]);
});
