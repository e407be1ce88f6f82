/*
 * Checks the pure helpers behind a couple's rounds, dates, status and refusals, with no backend
 * and no rendering. The round tests build a key with `roundKey`, read it back with `parseRound`
 * and hand the result to `roundTitle`, so the three must agree on how a key is put together. Most
 * cases are tables in which a row holds the input and the expected answer. The ids and titles come
 * from the real decks, so rewording a prompt such as r10 or g01 breaks a row here.
 */
import { expect, it } from 'vitest';
import { RATHER } from '@/games/party/decks/coupleDecks';
import { coupleDateName, daysUntil, sortCoupleDates } from './dates';
import { refusal } from './refusal';
import { nextPrompt, onThisDay, parseRound, roundKey, roundTitle } from './rounds';
import { statusLine } from './status';

/**
 * Has the shape of a uuid and names no pack, so it takes the `isDealId` way through `parseRound`
 * and `roundTitle`.
 */
const DEAL = 'ADA00001-0000-4000-8000-000000000000';

// In the third row, a part too many is ignored when the prompt is looked up, yet `round` keeps the
// whole key as it came.
it.each([
  [roundKey.moment('2025-03-07'), 'moment', 'What should we do today?'],
  [roundKey.rather('r10'), 'r10', 'A dog or A cat?'],
  ['rather:r10:more', 'r10', 'A dog or A cat?'],
  [roundKey.guess('g01', 'ada'), 'g01', 'My perfect breakfast is…'],
  [roundKey.truths('ada', 'm8k2'), 'truths', 'Two truths and a lie'],
  [roundKey.trivia('food'), 'food', 'Food trivia'],
  [roundKey.trivia(DEAL), DEAL, 'Ten trivia questions'],
])('reads the round %s', (key, prompt, title) => {
  const round = parseRound(key, 'room');
  // Matches just these two fields; `day` and `subject` are not compared.
  expect(round).toMatchObject({ round: key, prompt });
  expect(round && roundTitle(round, 'room')).toBe(title);
});

// The day in a key isn't validated: month 13 still gets a prompt id from the daily deck.
it('knows the question of a day that there is not', () => {
  expect(parseRound('daily:2025-13-40', 'room')?.prompt).toMatch(/^d\d\d$/);
});

// These fail for different reasons: a missing first part, an id that isn't in its deck, a missing
// subject or stamp, an unknown pack, and an unknown deck.
it.each(['', 'daily', 'daily:', 'rather:r99', 'guess:g01', 'guess:g99:ada', 'truths:ada', 'trivia:pub', 'chess:e4'])(
  'takes "%s" for no round',
  (key) => {
    expect(parseRound(key, 'room')).toBeNull();
  },
);

// The set holds whole round keys, not prompt ids, which is why `nextPrompt` needs
// `roundKey.rather` to compare them.
it('goes through a deck until it is used up', () => {
  const used = new Set([roundKey.rather('r01')]);
  expect(nextPrompt(RATHER, used, roundKey.rather)?.id).toBe('r02');
  expect(nextPrompt(RATHER.slice(0, 1), used, roundKey.rather)).toBeNull();
});

// Month and day must be equal as text and the year earlier, so 29 February doesn't come back on 1
// March.
it.each([
  ['2023-05-04', '2025-05-04', true],
  ['2025-05-04', '2025-05-04', false],
  ['2024-02-29', '2025-03-01', false],
])('%s comes back on %s: %s', (day, today, comes) => {
  expect(onThisDay(day, today)).toBe(comes);
});

// Months count from 1 in the first column but from 0 in `Date`. In a common year 29 February
// counts as the 28th: from 1 March 2025 that is 364 days. The hour doesn't matter, as 23:59 on the
// day itself still gives 0. A year still to come is waited for: 13 June 2025 to 12 June 2027 is
// 730 - 1 = 729. This `daysUntil` is the one from `./dates`; `./rounds` exports another that takes
// two dates.
it.each<[number, number, number | null, Date, number]>([
  [2, 29, null, new Date(2025, 2, 1), 364],
  [2, 29, 2020, new Date(2025, 1, 28, 23, 59), 0],
  [12, 31, null, new Date(2024, 0, 1), 365],
  [4, 31, null, new Date(2025, 0, 1), 366],
  [6, 12, 2027, new Date(2025, 5, 13), 729], // a wedding that is still to come
])('counts the days until %i/%i (%s) from %s', (month, day, year, today, days) => {
  expect(daysUntil(month, day, today, year)).toBe(days);
});

// "t" leads although its day is later than that of "w", so the kind outranks the date. "a" and "b"
// share a day, and the id settles their order.
it('lists the great days first, then the others through the year', () => {
  const date = (id: string, kind: 'together' | 'wedding' | 'other', month: number, day: number) =>
    ({ id, kind, month, day, label: null, year: null }) as const;
  const dates = [date('b', 'other', 1, 2), date('a', 'other', 1, 2), date('w', 'wedding', 12, 1)];
  expect(sortCoupleDates([...dates, date('t', 'together', 12, 9)]).map(({ id }) => id)).toEqual(['t', 'w', 'a', 'b']);
  expect(coupleDateName({ kind: 'other', label: '  ' })).toBe('A special day');
});

it('words a change of status for somebody without a name, too', () => {
  expect(statusLine('  ', 'married')).toBe('Someone changed the relationship status to Married.');
  expect(statusLine('Ada', null)).toBe('Ada cleared the relationship status.');
});

// Spaces around the word are trimmed, while a capital or a space within it makes it no refusal.
// Null is accepted because `Object(null)` gives an empty object.
it.each([
  [{ message: ' blocked ' }, 'blocked'],
  [{ message: 'Game over' }, null],
  [{}, null],
  [null, null],
])('reads the refusal of %j as %s', (error, word) => {
  expect(refusal(error)).toBe(word);
});
