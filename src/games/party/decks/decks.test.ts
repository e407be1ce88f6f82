/*
 * Checks the decks and the small functions that read them: days, mood blends, guesses, scores,
 * titles, solo play and invitations. Everything here is plain input and output, with no rendering
 * and fixed dates, so the results do not depend on when or where the tests run. Several tests put
 * their results in one array and compare it whole, so a failure shows all the values side by side.
 */
import { expect, it } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import { GUESS, LIKELY, RATHER } from './coupleDecks';
import { coupleDay, DAILY, dailyFor, msToNextCoupleDay } from './daily';
import { guessClose, likelyAgree, triviaScore } from './matchers';
import { momentBlend } from './moments';
import { questionCount } from './questionCount';
import { ownTen, rowState, soloWords } from './soloTrivia';
import { askLine, inviteOf, isInviteFor } from './triviaInvite';
import { TRIVIA } from './triviaPacks';
import { gamePackTitle, packTitle } from './triviaTitles';

it('keeps its questions under ids that stay, and says none of them twice', () => {
  const decks = [DAILY, GUESS, RATHER, LIKELY, ...TRIVIA.map(({ questions }) => questions)];
  // Pins the order of the decks and the first and last id of each. A question added at the end of
  // a deck changes this string.
  expect(decks.map((deck) => `${deck[0]?.id} ${deck.at(-1)?.id}`).join(', ')).toBe(
    'd01 d60, g01 g25, r01 r35, l01 l30, tg01 tg10, tf01 tf10, tx01 tx10, tt01 tt10, ts01 ts10, ta01 ta10',
  );
  // Drops the first value of each question, which has to be its id, and joins the rest. Two
  // questions with the same content but different ids then give the same string.
  const said = decks.flat().map((each) => Object.values(each).slice(1).flat().join());
  // A repeated question makes the set smaller than the count, and so does a questionCount that has
  // fallen out of step with the decks.
  expect(new Set(said).size).toBe(questionCount());
  // Collects how many different options each question has. A single 4 in the set means that every
  // question has four and none of them twice.
  const options = TRIVIA.flatMap(({ questions }) => questions.map((question) => new Set(question.options).size));
  expect(new Set(options)).toEqual(new Set([4]));
});

it.each([
  ['2024-03-01T22:59:59.999Z', '2024-03-01', 1],
  ['2024-03-01T23:00:00.000Z', '2024-03-02', 86_400_000],
  ['2024-12-31T23:30:00.000Z', '2025-01-01', 84_600_000],
])('at %s the couple is in %s', (time, day, left) => {
  // The first two rows lie one millisecond apart, on either side of the change of day: 1 ms left,
  // then a full day. The third crosses into a new year.
  expect([coupleDay(new Date(time)), msToNextCoupleDay(new Date(time))]).toEqual([day, left]);
});

it('asks both partners the same each day, and not every couple', () => {
  const days = Array.from({ length: 28 }, (_day, index) => `2024-02-${String(index + 1).padStart(2, '0')}`);
  const asked = (room: string) => days.map((day) => dailyFor(room, day).id).join();
  expect(asked('room')).toBe(asked('room'));
  expect(asked('room')).not.toBe(asked('another room'));
  // Questions are drawn by hash and may repeat, so 28 days need not give 28 different ones. The
  // test only asks for a fair spread.
  expect(new Set(asked('room').split(',')).size).toBeGreaterThan(15);
});

it('blends two moods in either order', () => {
  const dice = 'Roll the date dice and actually book it.';
  expect([momentBlend('play', 'plan'), momentBlend('plan', 'play')]).toEqual([dice, dice]);
  expect(momentBlend('talk', 'talk')).toBe("Call each other and answer today's question out loud.");
  // An unknown mood in second place still gets a line, while in first place it gives null.
  expect([momentBlend('talk', 'sulk')?.slice(0, 4), momentBlend('sulk', 'talk')]).toEqual(['Call', null]);
});

it.each([
  ['Jollof rice!', 'jollof', true],
  ['  Café   au lait ', 'café AU lait', true],
  ['ice\ncream', 'ice cream', true],
  ['…!', '?', false],
  ['', 'tea', false],
  ['mango icecream', 'Mango ice cream', true],
  ['Creme brulee', 'crème brûlée', true],
  ['e', 'tea', false],
  ['7', '7.', true],
])('a guess of %j for %j counts: %s', (guess, answer, close) => {
  // Tried both ways round, since closeness must not depend on who guessed. "mango icecream" and
  // "Mango ice cream" both shrink to "mangoicecream"; "e" is refused for "tea" because a single
  // letter must match exactly.
  expect([guessClose(guess, answer), guessClose(answer, guess)]).toEqual([close, close]);
});

it('compares picks', () => {
  expect([likelyAgree('me', 'you'), likelyAgree('me', 'me')]).toEqual([true, false]);
  // Picks are compared place by place: 2 matches 2, 0 misses 1, and the third question has no pick
  // yet, so the score is 1.
  expect(triviaScore([2, 1, 0], [2, 0])).toBe(1);
});

it.each([
  ['bank:mixed', 'General knowledge'],
  ['bank:category.geography', 'Travel'],
  ['bank:tag.premier-league', 'Premier League'],
  ['bank:category.gardens', 'Trivia night'],
  ['bank:Mixed', 'Trivia'],
  ['africa', 'Africa'],
  ['pub', 'Trivia'],
  [null, 'Trivia'],
])("calls a circle's game with the pack %s %s", (pack, title) => {
  // The rows show two fallbacks: an unknown category gives "Trivia night", while a wrongly
  // written, unknown or missing pack gives "Trivia". Capitals matter, as "bank:Mixed" shows.
  expect(gamePackTitle(pack)).toBe(title);
});

it("calls a couple's game by its pack, or what it was dealt from", () => {
  // What it was dealt from only shows for "night"; the food pack keeps its own name with the same
  // second argument.
  const titles = [packTitle('night', 'mixed'), packTitle('night', 'era.c20'), packTitle('food', 'era.c20')];
  expect(titles).toEqual(['Trivia night', 'The 1900s', 'Food']);
});

it('tells somebody who plays alone how they did', () => {
  const lines = [soloWords(10, 10), soloWords(0, 10), soloWords(3, 10)].map(({ head, line }) => `${head} ${line}`);
  expect(lines).toEqual([
    '10 of 10. Every one right.',
    '0 of 10. None this time. Play again for new questions.',
    '3 of 10. Play again for new questions.',
  ]);
  // The right row is marked even though it was not picked; the picked row is wrong and the
  // remaining one fades.
  expect([0, 1, 2].map((row) => rowState(row, { pick: 1, answer: 2 }))).toEqual(['faded', 'wrong', 'right']);
  expect([ownTen('food')?.questions.length, ownTen('night')]).toEqual([10, null]);
  // Searches the whole text, so neither a field nor a wording with "answer" in it may be among the
  // questions handed out.
  expect(JSON.stringify(ownTen('food')?.questions)).not.toContain('answer');
});

it('follows somebody who asks to join a trivia game', () => {
  const game = { kind: 'trivia', circleId: 'us', players: ['noor', null], status: 'open', moves: 0 } as const;
  const asked: Pick<CircleGame, keyof typeof game> = { ...game, players: ['noor', 'ada'] };
  const alone = { ...asked, status: 'abandoned' } as const;
  // The four cases in turn: no game, an empty second seat, a taken seat, and a game that was
  // abandoned.
  expect([inviteOf(null), inviteOf(game), inviteOf(asked), inviteOf(alone)]).toEqual([
    'none',
    'waiting',
    'asked',
    'closed',
  ]);
  // An invitation stands only while the seat is empty, and then only for somebody else in the same
  // circle.
  expect([game, asked].map((each) => isInviteFor(each, 'ada', 'us'))).toEqual([true, false]);
  expect([isInviteFor(game, 'noor', 'us'), isInviteFor(game, 'ada', 'them')]).toEqual([false, false]);
  // An abandoned game gives a line only before the first move, and a game that Ada has not asked
  // to join gives none.
  expect([asked, alone, { ...alone, moves: 1 }, game].map((each) => askLine(each, 'ada', 'Noor'))).toEqual([
    'Asked to join. Waiting for Noor to say yes.',
    'Noor is playing alone for now.',
    null,
    null,
  ]);
});
