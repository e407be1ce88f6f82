/*
 * Checks the rules of ayo at three levels: the steps of sowing, the result of a whole move, and
 * which pits may be played. Sowing is also held against the boards in cases.json, which tie it to
 * the server.
 */
import { expect, it } from 'vitest';
import { AyoIllegal, ayoLegal, ayoPlay, ayoSowSteps, ayoStart, lastPit } from './ayo';
import cases from './cases.json';

// supabase/tests plays the same cases.
it('sows as the server does', () => {
  for (const { board, seat, pit, after } of cases) expect(ayoSowSteps(board, seat, pit).board).toEqual(after);
});

const row = (...pits: number[]) => [...pits, ...Array<number>(12 - pits.length).fill(0), 0, 0];

// In the first, seat 1 takes the four in pit 6 though it lies in the other row. In the second, the
// last seed makes two in pit 1, so both are lifted and sown on.
it.each<[why: string, board: number[], pit: number, steps: string]>([
  ['takes a four at any seed, on either side', row(0, 0, 0, 0, 0, 2, 3, 0), 5, 'sow 6, capture 6, sow 7'],
  ['sows on from a pit that held seeds', row(1, 1), 0, 'sow 1, lift 1, sow 2, sow 3'],
  ['ends with a capture', row(1, 3), 0, 'sow 1, capture 1'],
])('%s', (_, board, pit, steps) => {
  const told = ayoSowSteps(board, 1, pit).steps.map((step) => `${step.kind} ${step.pit}`);
  expect(told.join(', ')).toBe(steps);
});

it('goes round from the first pit as the rules tell', () => {
  const { board, steps } = ayoSowSteps(ayoStart(), 1, 0);
  // After sowing 4, 5, 5, 6 and 6 seeds, the move ends in pit 2, which the third lift had emptied.
  expect(board).toEqual([2, 7, 1, 6, 1, 6, 6, 6, 0, 1, 6, 6, 0, 0]);
  expect(steps.flatMap(({ kind, pit }) => (kind === 'lift' ? [pit] : []))).toEqual([4, 9, 2, 8]);
});

// At the 300th move the sweep adds up seat 1's row, 2+7+1+6+1+6 = 23, and leaves 25 for seat 2.
it.each<[why: string, before: number[], moves: number, result: number, stores: [number, number]]>([
  ['25 win at once, and nothing is swept', [1, 3, 0, 0, 0, 5, 0, 9, 0, 0, 0, 0, 22, 8], 9, 1, [26, 8]],
  ['24 each are a draw', [1, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 20, 24], 9, -1, [24, 24]],
  ['a next player without seeds ends it', [1, 0, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 20, 22], 9, 1, [26, 22]],
  ['fewer than four seeds end it', [1, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0, 0, 21, 24], 9, 2, [22, 26]],
  ['it goes on before the 300th move', ayoStart(), 299, 0, [0, 0]],
  ['the 300th move ends it', ayoStart(), 300, 2, [23, 25]],
])('%s', (_, before, moves, result, stores) => {
  const played = ayoPlay(before, 1, 0, moves);
  expect([played.result, played.board.slice(12)]).toEqual([result, stores]);
});

it('offers and takes only pits with seeds in the own row', () => {
  const board = [1, 0, 0, 0, 0, 2, 0, 3, 0, 0, 0, 0, 0, 0];
  expect([ayoLegal(board, 1), ayoLegal(board, 2)]).toEqual([[0, 5], [7]]);
  // Pit 1 is empty, 7 is in the other row, and -1 and 12 are no pits.
  for (const pit of [1, 7, -1, 12]) expect(() => ayoPlay(board, 1, pit, 1)).toThrow(AyoIllegal);
  // The place behind the stores holds the pit plus one, so that 0 can mean none.
  expect([lastPit([...board, 0]), lastPit(board), lastPit([...board, 7])]).toEqual([null, null, 6]);
});
