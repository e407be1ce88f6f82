/*
 * Checks how trivia filters are recognised, named and read out of a pack's text, and which
 * sentences follow a deal or a refusal. Being well formed and having words are tested apart, since
 * a filter can pass the first and still have no title.
 */
import { expect, it } from 'vitest';
import {
  bankFilterOf,
  bankPackTitle,
  dealTitle,
  FILTER_GROUPS,
  filterTitle,
  isFilter,
  triviaRefusal,
} from './triviaFilter';

// 'topic.constructor' has no title because the labels are asked for own keys; a plain lookup would
// find what objects inherit. A value may have 20 characters, so 21 fail.
it.each([
  ['mixed', true, 'Mixed'],
  ['category.film-tv', true, 'Film and TV'],
  ['category.sport', true, 'Sports mix'],
  ['category.general', true, 'Anything'],
  ['continent.world', true, 'The whole world'],
  ['difficulty.2', true, 'Medium'],
  ['topic.cycling', true, 'Cycling'],
  ['category.gardens', true, null],
  ['topic.constructor', true, null],
  [`tag.${'a'.repeat(21)}`, false, null],
  ['tag.fa_cup', false, null],
  ['tag.', false, null],
  ['Category.food', false, null],
  ['sport.football', false, null],
  ['Mixed', false, null],
])('%s is a filter: %s, called %s', (filter, is, title) => {
  expect([isFilter(filter), filterTitle(filter)]).toEqual([is, title]);
});

it('offers only filters that have words', () => {
  expect(FILTER_GROUPS.map(({ options }) => options.length)).toEqual([30, 13, 6, 6, 3]);
  for (const { filter, label } of FILTER_GROUPS.flatMap(({ options }) => options)) {
    expect([filter, isFilter(filter), filterTitle(filter)]).toEqual([filter, true, label]);
  }
});

// Only the part between the first two colons counts. An empty one gives no filter, yet the pack
// still has the title Mixed.
it.each([
  ['bank:era.c19', 'era.c19', 'The 1800s'],
  ['bank:difficulty.3:more', 'difficulty.3', 'Hard'],
  ['bank:', null, 'Mixed'],
  ['general', null, null],
  [null, null, null],
])('reads the pack %s', (pack, filter, title) => {
  expect([bankFilterOf(pack), bankPackTitle(pack)]).toEqual([filter, title]);
});

it('names what was dealt, and says why nothing was', () => {
  expect([dealTitle('mixed'), dealTitle(null), dealTitle('era.c21')]).toEqual([
    'Mixed trivia',
    'Mixed trivia',
    'Trivia: Since 2000',
  ]);
  // The first message holds two codes, and the missing pack wins because it is looked for first.
  const refusals = ['no_such_pack, not_a_member', 'not_in_this_couple', 'other'].map((message) =>
    triviaRefusal({ message }),
  );
  expect(refusals).toEqual([
    'There are not enough questions for that yet. Try another.',
    "You're not in this room any more.",
    null,
  ]);
  expect(triviaRefusal(null)).toBeNull();
});
