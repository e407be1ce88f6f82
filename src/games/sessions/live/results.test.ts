/*
 * Checks what a finished game says to one player, and which dice the table shows. The words are
 * tried from the side of `ada`, the dice from several players' sides.
 */
import { expect, it } from 'vitest';
import { aGame } from '../model/circleGame.fake';
import { rollAfter } from './dice/rolls';
import { resultNote, resultWords } from './trivia/resultWords';

const nameOf = (id: string) => id.toUpperCase();

// The scores belong to ada, noor and sam. A shared top score names its holders when ada isn't one
// of them, as with 1, 4 and 4.
it.each<[number, number, number, string, string]>([
  [0, 0, 0, "It's a tie!", 'Rematch to settle it.'],
  [1, 4, 4, "It's a tie!", 'NOOR and SAM share it.'],
  [5, 4, 4, 'You won!', 'Bragging rights until the next round.'],
  [3, 4, 2, 'NOOR wins', 'So close. Run it back?'],
])('words a result of %s, %s and %s', (ada, noor, sam, head, line) => {
  const people = Object.entries({ ada, noor, sam }).map(([userId, score]) => ({ userId, score }));
  expect(resultWords(people, 'ada', nameOf)).toMatchObject({ head, line });
});

// The last argument tells whether the top score is shared; 4 against 7 gives "3 behind".
it('notes how far behind somebody is', () => {
  expect([resultNote(7, 7, true), resultNote(7, 7, false), resultNote(4, 7, true)]).toEqual([
    'Tied for first',
    'Winner',
    '3 behind',
  ]);
});

// Seats 1 and 2 arrive together and seat 2 is thrown; its key joins the game's id, the seat and
// `updatedAt`. At rest the winner's dice come first, then the user's own, then the last that were
// rolled.
it('throws the last of the dice that come, and shows those that lay there at rest', () => {
  const dice = aGame({ id: 'g', kind: 'dice', players: ['ada', 'noor', 'sam'], updatedAt: 5 });
  const both = { ...dice, progress: [0, 1, 1] };
  expect(rollAfter(null, dice, both, 'ada')).toEqual({ seat: 2, key: 'g:2:5', landed: false, fresh: true });
  const atRest = (fields: object, me: string) => rollAfter(null, null, { ...both, ...fields }, me)?.key;
  expect(atRest({ status: 'won', winners: ['noor'] }, 'sam')).toBe('g:1:rest');
  expect([atRest({}, 'noor'), atRest({}, 'ada'), atRest({ progress: [] }, 'ada')]).toEqual([
    'g:1:rest',
    'g:2:rest',
    undefined,
  ]);
});
