import { expect, it } from 'vitest';
import { leftMark } from './leftToRight';

it.each<[what: string, children: string | string[], isMarked: boolean]>([
  ['an English sentence', 'Noor has answered.', false],
  ['one that ends in a name', 'You vs نور', false],
  ['one that begins with a name', ['نور', ' has answered.'], true],
  ['the same in one piece', '“נור” has answered.', true],
  ['a name by itself', 'نور الهدى', false],
  ['a number', '12:30', false],
])('marks a line as one from the left where only its first name says otherwise: %s', (_, children, isMarked) => {
  expect(leftMark(children) !== null).toBe(isMarked);
});
