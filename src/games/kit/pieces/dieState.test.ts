/*
 * Runs the die's state step by step, without drawing, and compares the moves it asks for. Each
 * case is a list of asks: the first sets up the state and each later one yields a list of moves. A
 * second test covers which numbers count as faces.
 */
import { expect, it } from 'vitest';
import { type DieAsk, type DieMove, dieAtFirst, faceOfDie, nextDie } from './dieState';

const ask = (face: number | null, rollKey: string | null = null, rolling = false): DieAsk => ({
  face,
  rollKey,
  rolling,
});
const cast = (face: number): DieMove => ({ kind: 'throw', face });

// Each row has one list of moves fewer than asks, as the first ask makes none. An empty list means
// that the die stays as it is.
it.each<[string, DieAsk[], DieMove[][], { rollIn?: boolean; stays?: boolean }?]>([
  ['throws for a new name', [ask(3), ask(5, 'a')], [[cast(5)]]],
  ['throws the same face again', [ask(3, 'a'), ask(3, 'b')], [[cast(3)]]],
  ['waits for the face when the name comes first', [ask(null), ask(null, 'a'), ask(4, 'a')], [[], [cast(4)]]],
  ['throws once when another name comes in the middle', [ask(2), ask(5, 'a'), ask(6, 'b')], [[cast(5)], [cast(6)]]],
  ['follows its value without a name', [ask(3), ask(4)], [[{ kind: 'show', face: 4 }]]],
  ['shows no other face of a throw that is named', [ask(3, 'a'), ask(4, 'a')], [[]]],
  ['throws as the asking ends', [ask(3), ask(3, null, true), ask(3)], [[{ kind: 'lift' }], [cast(3)]]],
  ['throws the face that came meanwhile', [ask(3), ask(3, null, true), ask(5)], [[{ kind: 'lift' }], [cast(5)]]],
  [
    'drops back when no throw came',
    [ask(3, 'a'), ask(3, 'a', true), ask(3, 'a')],
    [[{ kind: 'lift' }], [{ kind: 'drop' }]],
  ],
  ['throws what it first shows when it rolls in', [ask(3, 'a'), ask(3, 'a')], [[cast(3)]], { rollIn: true }],
  [
    'stays on the table under reduced motion',
    [ask(3), ask(3, null, true), ask(5)],
    [[], [{ kind: 'show', face: 5 }]],
    { stays: true },
  ],
])('a die %s', (_, asks, moves, { rollIn = false, stays = false } = {}) => {
  const [first = ask(null), ...others] = asks;
  let state = dieAtFirst(first, rollIn);
  // The state goes from one ask to the next, so the order of the asks matters.
  const seen = others.map((one) => {
    const next = nextDie(state, one, stays);
    state = next.state;
    return next.moves;
  });
  expect(seen).toEqual(moves);
});

it('takes only 1 to 6 for faces', () => {
  // The range is checked on the number as it comes: 0.5 and 6.4 would round to 1 and 6, yet give
  // null, while 1.4 and 5.6 are rounded.
  expect([0, 0.5, 1.4, 5.6, 6.4, 7, null, Number.NaN].map(faceOfDie)).toEqual([
    null,
    null,
    1,
    6,
    null,
    null,
    null,
    null,
  ]);
});
