/*
 * Checks the scoreboard's table and the sentences around it on small made-up rows, with names in
 * capitals so that they stand apart from ids.
 */
import { expect, it } from 'vitest';
import { leaderOf, NO_RESET, resetButtons, resetLine, resetRefusal, scoreTable, sinceLine } from './scoreboard';

const row = (userId: string, kind: 'dice' | 'ayo', wins: number, draws: number, losses: number) => ({
  userId,
  kind,
  wins,
  draws,
  losses,
});
const nameOf = (id: string) => id.toUpperCase();

it('ranks by wins, then by losses, and leaves out who has not played', () => {
  const rows = [
    row('sam', 'dice', 3, 0, 1),
    row('bo', 'dice', 1, 1, 0),
    row('bo', 'ayo', 2, 0, 0),
    row('ann', 'dice', 3, 1, 0),
    row('kim', 'dice', 0, 0, 0),
  ];
  const table = scoreTable(rows, 'all');
  // Bo's two kinds add up to 3 wins, 1 draw and no loss, the same as Ann's, so both rank first.
  // Sam's loss puts him third, not second. Kim has played nothing and is left out.
  expect(table.map(({ userId, rank, played }) => [userId, rank, played])).toEqual([
    ['ann', 1, 4],
    ['bo', 1, 4],
    ['sam', 3, 4],
  ]);
  expect(leaderOf(table, nameOf, 'bo')).toBe('ANN and You are level.');
  expect(scoreTable(rows, 'ayo')).toMatchObject([{ userId: 'bo', wins: 2 }]);
  expect(leaderOf(scoreTable([row('ann', 'dice', 0, 1, 0)], 'all'), nameOf, null)).toBeNull();
});

it('says who is still to agree to a reset', () => {
  const asked = { ...NO_RESET, requestId: 'r' };
  const line = (waiting: string[], waitingHidden: number) =>
    resetLine({ ...asked, waiting, waitingHidden }, 'me', nameOf);
  // The reader comes first as "you", though last in the list.
  expect(line(['ann', 'me'], 2)).toBe('Waiting for you, ANN and 2 more people to agree.');
  expect(line([], 1)).toBe('Waiting for one more person to agree.');
  expect(line([], 0)).toBe('Everyone has agreed.');
  expect(resetLine(NO_RESET, 'me', nameOf)).toBeNull();
  expect(resetButtons(asked, true)).toEqual({ ask: false, agree: false, cancel: true });
  // Date counts months from 0, so 2 is March.
  expect(sinceLine({ ...NO_RESET, scoresSince: new Date(2026, 2, 3).getTime() })).toBe('Counting games since 3 March.');
  // The code is recognised despite the space after it.
  expect(resetRefusal({ message: 'reset_pending ' })).toBe('A reset is already waiting for answers.');
});
