/*
 * Guards the prompt ids that the server deals by, and the shape of the texts. Adding or removing a
 * prompt changes a count here, and inserting one in the middle shifts the ids behind it.
 */
import { expect, it } from 'vitest';
import { PROMPTS, promptById } from './prompts';

it('has the prompts that the server deals, each once', () => {
  const names = [...new Set(PROMPTS.map(({ tier, kind }) => `${tier} ${kind}`))];
  const groups = names.map((name) => PROMPTS.filter(({ tier, kind }) => `${tier} ${kind}` === name));
  expect(names.map((name, at) => [name, groups[at]?.[0]?.id, groups[at]?.length])).toEqual([
    ['friendly truth', 1, 75],
    ['friendly dare', 101, 75],
    ['bold truth', 201, 60],
    ['bold dare', 301, 60],
    ['spicy truth', 401, 60],
    ['spicy dare', 501, 60],
  ]);
  expect(new Set(PROMPTS.map(({ text }) => text.toLowerCase())).size).toBe(PROMPTS.length);
  // 76 falls in the gap after the friendly truths, 561 lies behind the last id, and null is looked
  // up as 0.
  expect([0, 76, 561, null].map(promptById)).toEqual([null, null, null, null]);
  expect(promptById(560)).toBe(PROMPTS.at(-1));
});

it('asks in truths, and keeps each prompt to a card', () => {
  const isWrong = ({ kind, text }: (typeof PROMPTS)[number]) =>
    text.length < 19 || text.length > 91 || (kind === 'truth' && !text.endsWith('?'));
  expect(PROMPTS.filter(isWrong)).toEqual([]);
});
