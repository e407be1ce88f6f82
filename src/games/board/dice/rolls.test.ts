/*
 * Checks the pure rules behind the dice: what a roll says, how lists merge, when a roll is thrown,
 * and how own choices survive storage.
 */
import { expect, it } from 'vitest';
import { choicesIn, type CoupleRoll, filledChoices, meaning, NO_ROLLS, withRolls } from './rolls';

// The last row has face 3 but two options, so the bare number is said.
it.each<[Pick<CoupleRoll, 'kind' | 'faces' | 'options'>, string]>([
  [{ kind: 'date', faces: [2, 2], options: null }, 'Take a slow walk, outside.'],
  [{ kind: 'talk', faces: [4], options: null }, 'Talk about: food.'],
  [{ kind: 'dice', faces: [5], options: null }, '5'],
  [{ kind: 'dice', faces: [5, 1, 3], options: null }, '5 + 1 + 3 = 9'],
  [{ kind: 'custom', faces: [2], options: ['Suya', 'Amala'] }, 'Amala'],
  [{ kind: 'custom', faces: [3], options: ['Suya', 'Amala'] }, '3'],
])('%o says %s', (roll, said) => {
  expect(meaning(roll)).toBe(said);
});

const roll = (id: string, at: number): CoupleRoll => ({
  id,
  at,
  rolledBy: 'ada',
  kind: 'dice',
  faces: [1],
  options: null,
});

// The stamps differ by a fraction of a millisecond, so rounding them would lose the order. Hearing
// 'a' twice must not list it twice.
it('keeps two rolls in the server’s order, whichever was heard of first', () => {
  const [one, two] = [roll('a', 1_000.001), roll('b', 1_000.002)];
  const heard = (rolls: CoupleRoll[]) => rolls.reduce((all, each) => withRolls(all, [each], 1_001), NO_ROLLS).list;
  expect(heard([one, two, one])).toEqual([two, one]);
  expect(heard([two, one])).toEqual([two, one]);
});

// The first read lays 'a' down. Then 'b' is 100 ms old and waits for its throw, while 'c', at
// 50,500 ms, is past the 5,000 limit and lands at once.
it('throws only a new roll that comes while somebody looks', () => {
  const read = withRolls(NO_ROLLS, [roll('a', 100)], 200, true);
  expect(read.landed).toBe('a');
  const thrown = withRolls(read, [roll('b', 9_000)], 9_100);
  expect([thrown.list[0]?.id, thrown.landed]).toEqual(['b', 'a']);
  expect(withRolls(read, [roll('b', 9_000), roll('c', 9_500)], 60_000).landed).toBe('c');
});

// Stored text keeps its trailing space; trimming waits until sending.
it('finds the own choices again, and sends those that say something', () => {
  const eight = Array.from({ length: 8 }, (_, at) => 'x'.repeat(45 + at));
  expect(choicesIn(JSON.stringify(eight))).toEqual(Array(6).fill('x'.repeat(40)));
  expect(choicesIn('["Suya ", 5, ""]')).toEqual(['Suya ', '', '']);
  for (const broken of ['', '{', '["one"]', '{"a":1}']) expect(choicesIn(broken)).toEqual(['', '']);
  expect(filledChoices([' Suya ', '  ', '', 'Amala'])).toEqual(['Suya', 'Amala']);
});
