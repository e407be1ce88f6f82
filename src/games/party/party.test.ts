/*
 * Tests the pure rules of five party games, without a server or a screen. Small builders turn
 * short lists of picks, votes or guesses into the rows that the rules take, so that each
 * expectation can be worked out by hand. The decks of prompts, pairs and questions are checked as
 * well, since codes in a board point into them by position.
 */
import { expect, it } from 'vitest';
import { ML_PROMPTS } from './most-likely/mlPrompts';
import { barsOf, deckOf, promptAt, promptOf, verdictLine, verdicts } from './most-likely/mlRules';
import { WR_QUESTIONS } from './rather/wrQuestions';
import { questionAt, resultsOf as wrResults, splitOf, WR_SIZE, type WrSide } from './rather/wrRules';
import { chainOf, genreOf, nudged, rowsOf, storyPost, totalOf, turnLine } from './story/scRules';
import { TT_PAIRS } from './this-or-that/ttPairs';
import { matchOf, pairAt, resultsOf, revealWords, streakAt, TT_TOPIC_SIZE, type TtSide } from './this-or-that/ttRules';
import { nameList, pickersLine, resultsOf as tlResults, type TlNumber, turnOf } from './truths/tlRules';

it('holds each deck to the numbers that the server deals by, and to what fits on a card', () => {
  const prompts = Object.values(ML_PROMPTS);
  // Thirty prompts and thirty distinct titles in each deck, so no title can come up twice within
  // one.
  expect(prompts.map((deck) => [deck.length, new Set(deck.map(([, title]) => title)).size])).toEqual([
    [30, 30],
    [30, 30],
    [30, 30],
  ]);
  // A prompt has to go on from the words before it, hence no capital at its start, and a question
  // mark at its end.
  expect(
    prompts.flat().filter(([line, title]) => line.length > 59 || !/^\P{Lu}.*\?$/u.test(line) || title.length > 21),
  ).toEqual([]);

  const pairs = Object.values(TT_PAIRS);
  expect(pairs.map((topic) => topic.length)).toEqual(Array(4).fill(TT_TOPIC_SIZE));
  expect(pairs.flat(2).filter((option) => option.length > 21 || !/^\p{Lu}/u.test(option))).toEqual([]);

  expect(WR_QUESTIONS).toHaveLength(WR_SIZE);
  // The first two texts may have 33 characters, the ones after them 20.
  expect(WR_QUESTIONS.filter((texts) => texts.some((text, at) => text.length > (at < 2 ? 33 : 20)))).toEqual([]);

  // Pairs and questions are joined into one string each, so only a repeat of the whole counts. A
  // single repeat would bring the set below 270.
  const said = [prompts.flat().map(([line]) => line), pairs.flat().map(String), WR_QUESTIONS.map(String)].flat();
  expect(new Set(said).size).toBe(90 + 120 + 60);
});

/**
 * Builds the tally rows of one round, without a spotlight.
 */
const votes = (round: number, ...rows: [target: string, votes: number][]) =>
  rows.map(([target, count]) => ({ round, target, votes: count, spotlightBy: null }));

it('reads prompts, pairs and questions by their codes, and nothing where there is none', () => {
  // An empty board and an unknown deck both fall back to the first deck.
  expect([[], [5], [3]].map(deckOf)).toEqual(['chaos', 'chaos', 'spicy']);
  // 130 is deck 1, place 30, so index 29, the last prompt there is.
  expect(promptOf(130)?.title).toBe(ML_PROMPTS.chaos[29]?.[1]);
  // Each fails for its own reason: 0 and 400 name no deck, 131 is past the thirtieth place, and
  // 100 has place 0.
  expect([0, 400, 131, 100].map((code) => promptAt([1, 0, code], 0))).toEqual([null, null, null, null]);
  expect(pairAt([5, 0, 430], 0)).toBe(TT_PAIRS.habits[29]);
  expect([0, 500, 131].map((code) => pairAt([5, 0, code], 0))).toEqual([null, null, null]);
  expect([5, 0, 61].map((n) => questionAt([1, n], 0) === WR_QUESTIONS[4])).toEqual([true, false, false]);
});

it('gives everybody the title of the prompt that they won best', () => {
  // Ada wins rounds 0 and 2 alone and shares round 1 with noor; bo has a row, but with 0 votes.
  const tally = [
    ...votes(0, ['ada', 3], ['noor', 1]),
    ...votes(1, ['noor', 2], ['ada', 2], ['sam', 1]),
    ...votes(2, ['ada', 4]),
    ...votes(3, ['bo', 0]),
  ];
  // Level targets keep the order of the tally, as sorting is stable.
  expect(barsOf(tally, 1).winners).toEqual(['noor', 'ada']);
  // A top of 0 makes no winner, or bo would win a round without a single vote.
  expect(barsOf(tally, 3)).toMatchObject({ total: 0, winners: [] });
  // The players go in with the last in front and an empty seat between them, so the result shows
  // both the sorting and the dropped null. Ada's title is that of code 103, won with 4 votes, over
  // the 3 and 2 of her other rounds.
  const result = verdicts(['bo', 'sam', null, 'noor', 'ada'], [1, 1, 101, 102, 103], tally);
  expect(result.map((verdict) => [verdict.userId, verdict.title, verdictLine(verdict)])).toEqual([
    ['ada', promptOf(103)?.title, 'Won 3 prompts'],
    ['noor', promptOf(102)?.title, 'Won 1 prompt'],
    ['sam', 'Most Mysterious', 'Got 1 vote all game'],
    ['bo', null, 'No votes this game'],
  ]);
});

const people = ['ada', 'noor', 'sam', 'bo'];
/**
 * The position of a pick decides whose it is: `sides(0, 1, 0)` means that ada took 1 and noor 0.
 * There are names for four picks.
 */
const sides = <Side extends number>(round: number, ...picked: Side[]) =>
  picked.map((side, at) => ({ round, userId: people[at] ?? '', side, switched: false }));

// In order: the picks, the side that counts as a match, the headline, and the line of who took
// what. That line is expected only for a split.
it.each<[TtSide[], TtSide | null, string, string | null]>([
  [[0], null, 'Only you picked', null],
  [[], null, 'Nobody picked', null],
  [[0, 0], 0, 'Both: Tea', null],
  [[1, 0], null, 'A split', 'You: Rum · noor: Tea'],
  [[1, 1, 0], 1, 'Most: Rum', null],
  [[0, 0, 1, 1], null, 'A split', 'You: Tea · noor: Tea · sam: Rum · bo: Rum'],
])('of the sides %j it says %s: %s', (picked, match, head, line) => {
  const picks = sides(0, ...picked);
  // At least two players, so that a single pick reads as one of two still missing.
  const names = { players: Math.max(2, picked.length), me: 'ada', nameOf: String };
  expect(matchOf(picks, 0)).toBe(match);
  expect(revealWords(picks, 0, ['Tea', 'Rum'], names)).toEqual({ isMatch: match !== null, head, line });
});

it('counts matches in a row, and the share of all pairs', () => {
  // Seven rounds in which ada takes 0 each time and noor differs in round 4 only.
  const game = [1, 1, 1, 1, 0, 1, 1].flatMap((isMatch, round) => sides<TtSide>(round, 0, isMatch ? 0 : 1));
  // Round 6 looks back over 5 and 6 and stops at the split, giving 2; round 3 has all four before
  // it. Round -1, before any play, gives 0.
  expect([6, 4, 3, -1].map((round) => streakAt(game, round))).toEqual([2, 0, 4, 0]);
  // 6 of 7 is 85.7 percent, rounded to 86. The split is told from noor's side, so `mine` is 1.
  expect(resultsOf([1, 1, 101, 102, 103, 104, 105], game, 'noor')).toEqual({
    rounds: 7,
    matched: 6,
    sync: 86,
    splits: [{ round: 4, pair: TT_PAIRS.food[4], mine: 1 }],
  });
  // No rounds have to give 0, not the NaN of 0 divided by 0.
  expect(resultsOf([], [], null)).toEqual({ rounds: 0, matched: 0, sync: 0, splits: [] });
});

// The percentage is that of side 0. A minority needs fewer picks than the other side but at least
// one, so neither a tie nor a unanimous round has one.
it.each<[WrSide[], number, WrSide | null]>([
  [[0, 0, 1], 67, 1],
  [[0, 1, 1], 33, 0],
  [[0, 1], 50, null],
  [[0, 0, 0], 100, null],
  [[], 0, null],
])('splits the sides %j at %s percent', (picked, pctA, minority) => {
  expect(splitOf(sides(0, ...picked), 0)).toMatchObject({ pctA, minority });
});

it('finds who thinks alike, by share before number', () => {
  // Ada and noor differ in round 0 and agree in the nine after it.
  const often = Array.from({ length: 10 }, (_, round) => sides<WrSide>(round, 0, round ? 0 : 1)).flat();
  // Sam and bo share just two rounds but agree in both, and 2 of 2 has to beat 9 of 10. Each of
  // them switches once.
  const twice = [1, 2].flatMap((round) => [
    { round, userId: 'sam', side: 1 as const, switched: round === 1 },
    { round, userId: 'bo', side: 1 as const, switched: round === 2 },
  ]);
  const { alike, contrarian, flipper } = wrResults(people, [...often, ...twice]);
  expect(alike).toEqual({ a: 'sam', b: 'bo', same: 2, of: 2 });
  // Every round here is level, 1 to 1 or 2 to 2, so nobody stood alone. Of two with one switch
  // each, the earlier is named.
  expect([contrarian, flipper]).toEqual([null, { userId: 'sam', times: 1 }]);
  // Sam is the only one on side 1 in both rounds, which counts as two times against the rest.
  const alone = [0, 1].flatMap((round) => sides<WrSide>(round, 0, 0, 1));
  expect(wrResults(people, alone).contrarian).toEqual({ userId: 'sam', times: 2 });
  // Two people who differ are still the most alike pair, with 0 of 1, and a 1 to 1 round makes
  // neither contrary.
  expect(wrResults(['ada', 'noor'], sides<WrSide>(0, 0, 1))).toMatchObject({
    alike: { same: 0, of: 1 },
    contrarian: null,
  });
});

it('lists who wrote, who writes and who ends the story', () => {
  const players = ['ada', null, 'noor', 'sam'];
  // Given in reverse to show that the rows come out by number. The second line has no body, as one
  // whose words aren't shown.
  const lines = [2, 1].map((n) => ({ n, userId: players[n === 1 ? 0 : 2] ?? '', body: n === 1 ? 'Dark.' : null }));
  const chain = chainOf(players, [2, 6, 0, 4, 0], lines, 'sam');
  // The turns go round the three seated players and skip the empty seat: two lines written, one
  // being written, three to come.
  expect(rowsOf(chain, 'ada', String, '1 h left').map(({ line }) => line)).toEqual([
    'You started it',
    'noor',
    'sam is writing…',
    'You',
    'noor',
    'sam ends it',
  ]);
  // With an empty board and nobody writing, just the two written lines remain.
  expect(chainOf(players, [], lines, null)).toHaveLength(2);
  // The line without a body is left out of the post.
  expect(storyPost(2, [...lines, { n: 3, userId: 'sam', body: 'Darker.' }])).toBe(
    'Story Chain · Horror\n\nDark.\nDarker.',
  );
  expect([[0], [5], [], [4]].map(genreOf)).toEqual([1, 1, 1, 4]);
  // Three players write 6 lines, while seven or eight write one each.
  expect([3, 7, 8].map((count) => totalOf([], Array(count).fill('x')))).toEqual([6, 7, 8]);
  expect([3, 4].map((mark) => nudged([1, 6, 0, 1, mark], 3))).toEqual([false, true]);
});

// The numbers fit minutes rounded up and hours rounded down within a turn of three hours. After 1
// ms it still counts as 180 minutes, so 3 h; after a full minute it is 179, so 2 h.
it.each([
  [0, '3 h left'],
  [1, '3 h left'],
  [60_000, '2 h left'],
  [7_200_000 + 1_000, '1 h left'],
  [7_200_000 + 60_000, '59 min left'],
  [10_799_999, '1 min left'],
  [10_800_000, 'Passing on…'],
])('%s ms into a turn it has %s', (passed, words) => {
  expect(turnLine(passed)).toBe(words);
});

/**
 * Makes somebody's three lines. With null as the lie, each line has null too, which stands for not
 * known, unlike false.
 */
const three = (userId: string, lie: TlNumber | null) =>
  ([1, 2, 3] as const).map((n) => ({ userId, n, body: `${userId} ${n}`, lie: lie && n === lie }));
const guess = (subject: string, picks: Record<string, TlNumber>) =>
  Object.entries(picks).map(([userId, pick]) => ({ subject, userId, pick }));

it('tells whom a lie fooled, and who fooled most', () => {
  const lines = [...three('ada', 1), ...three('noor', 3)];
  const guesses = [...guess('ada', { noor: 2, sam: 2, bo: 2 }), ...guess('noor', { ada: 3, sam: 1, bo: 3 })];
  expect(turnOf(lines, guesses, 'noor')).toMatchObject({ lie: 3, fooled: ['sam'], caught: ['ada', 'bo'] });
  // As long as the lie isn't known, the guesses make nobody fooled or caught.
  expect(turnOf(three('ada', null), guesses, 'ada')).toMatchObject({ lie: null, fooled: [], caught: [] });
  // Ada and noor are level at 3, so there are two leaders and no best. Bo comes before sam, both
  // at 0, for having spotted one lie.
  const result = tlResults(people, [3, 3, 0, 0], lines, guesses);
  expect(result.rows.map(({ userId, spotted }) => [userId, spotted])).toEqual([
    ['ada', 1],
    ['noor', 0],
    ['bo', 1],
    ['sam', 0],
  ]);
  expect([result.best, result.leaders.length, result.unbelieved]).toEqual([null, 2, { userId: 'ada', body: 'ada 2' }]);
  expect(tlResults(people, [0, 1], lines, []).best?.userId).toBe('noor');
  expect(tlResults(people, [], lines, guess('ada', { noor: 2 }))).toMatchObject({ leaders: [], unbelieved: null });
});

it('names people in few words', () => {
  // Up to three names are written out; from four on, two names and a count.
  expect([1, 2, 3, 4].map((count) => nameList(people.slice(0, count)))).toEqual([
    'ada',
    'ada and noor',
    'ada, noor and sam',
    'ada, noor and 2 more',
  ]);
  // The first argument tells whether the line was the lie. An empty list is worth a sentence only
  // there; for a true line it gives null.
  expect([
    pickersLine(true, []),
    pickersLine(true, ['You']),
    pickersLine(false, ['You', 'bo']),
    pickersLine(false, []),
  ]).toEqual(['Nobody caught it', 'Only You caught it', 'You + bo picked this', null]);
});
