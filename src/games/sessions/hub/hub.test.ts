/*
 * Checks the logic behind the games page without rendering it: how games are sorted and named, how
 * trivia opens from its parameters, what waits in a couple, and how attempts and score resets end.
 * Most tests pass made-up values to a function and compare the result. The last two create a
 * state, run actions on it with faked calls and then read what it holds.
 */
import { expect, it, vi } from 'vitest';
import { aGame } from '../model/circleGame.fake';
import { laterOfAll } from '../model/latest';
import { NO_RESET, type ScoreResetState } from '../model/scoreboard';
import { offersOf, todayOf, waitingRounds } from './coupleRounds';
import { gameTitle, kindMeta, playersLine, sortGames } from './hubGames';
import { createAttempts } from './attempts';
import { createScoreState } from './scoreState';
import { triviaStart } from './triviaStart';

/**
 * Called first in the tests that make an action fail, so that the expected reports don't fill the
 * output.
 */
const quiet = () => vi.spyOn(console, 'error').mockImplementation(() => {}); // reports

it('puts the game first in which it is the turn of the user', () => {
  // Ada plays in the first two, and "mine" wins although it is listed later, as the turn is hers.
  // "full" already has two players, so it stays among the lobbies while "free" is the one to join.
  // "over" is in none of the lists.
  const games = [
    aGame({ id: 'noors', players: ['ada', 'noor'], turn: 'noor' }),
    aGame({ id: 'mine', players: ['noor', 'ada'], turn: 'ada' }),
    aGame({ id: 'theirs', players: ['sam', 'noor'], turn: 'sam' }),
    aGame({ id: 'full', status: 'open', players: ['sam', 'noor'] }),
    aGame({ id: 'free', status: 'open', players: ['sam'] }),
    aGame({ id: 'over', status: 'won' }),
  ];
  const { own, others, joinable, lobbies } = sortGames(games, 'ada');
  expect([own?.id, joinable?.id]).toEqual(['mine', 'free']);
  expect([others, lobbies].map((list) => list.map(({ id }) => id))).toEqual([
    ['noors', 'theirs'],
    ['full', 'free'],
  ]);
});

it('names a game with its questions, and who plays it', () => {
  expect(gameTitle({ kind: 'trivia', pack: 'bank:mixed' })).toBe('Trivia: Mixed');
  expect(gameTitle({ kind: 'trivia', pack: 'general' })).toBe('Trivia: General knowledge');
  expect(gameTitle({ kind: 'dice', pack: null })).toBe('Dice');
  expect(playersLine(aGame({ players: ['ada', 'noor'] }), (id) => id)).toBe('ada vs noor');
  // The empty seat is left out, and dice joins the names with a comma where the game for two says
  // "vs".
  expect(playersLine(aGame({ kind: 'dice', players: ['ada', null, 'noor'] }), (id) => id)).toBe('ada, noor');
  // The cast only satisfies the type; each string is passed as it stands. Hot and cold has no part
  // about a clock, while most likely says "untimed".
  expect(['tictactoe', 'trivia', 'mostlikely', 'hotcold'].map((kind) => kindMeta(kind as 'trivia', true))).toEqual([
    'Two · 2 players · 30s',
    'Group · 2–8 · 20s',
    'Group · 3–8 · untimed',
    'Nearby · 2–6',
  ]);
});

// A filter that isn't valid falls back to "mixed", as does no pack at all. Of these values only
// "1" turns the clock on.
it.each([
  ['bank:category.food', '1', 'category.food', true],
  ['bank:nonsense!', '0', 'mixed', false],
  [undefined, undefined, 'mixed', false],
])('opens the setup of trivia from %s', (pack, timed, filter, isTimed) => {
  expect(triviaStart(pack, timed)).toMatchObject({ choice: { kind: 'bank', filter }, timed: isTimed });
});

it('shows what the partner has answered, and the user hasn’t or hasn’t seen', () => {
  const waits = (round: string, skipped = false) => ({ round, skipped });
  const today = '2026-03-03';
  // "likely:l02" is in mine and first but not in partner: the user waits for the partner there, so
  // it must not show up as waiting.
  const answered = {
    mine: new Set(['rather:r01', 'guess:g01:ada', 'daily:2026-03-02', `daily:${today}`, 'likely:l02']),
    first: new Set(['guess:g01:ada', 'daily:2026-03-02', `daily:${today}`, 'likely:l02']),
    partner: [
      waits(`daily:${today}`),
      waits('rather:r01'),
      waits('rather:r02'),
      waits('likely:l01', true),
      waits('guess:g02:ada'), // she would have to write it first
      waits('guess:g02:noor'),
      waits('guess:g01:ada'), // she has written it, and it was guessed
      waits('daily:2026-03-02'),
      waits('unknown:1'),
    ],
    days: 0,
  };
  // Today's question is left out although it is in first. "rather:r01" is answered and seen,
  // "likely:l01" was skipped, "guess:g02:ada" is about Ada and not yet written by her, and
  // "unknown:1" can't be parsed. The rest keep the partner's order.
  expect(waitingRounds(answered, today, 'room', 'ada').map(({ round }) => round)).toEqual([
    'rather:r02',
    'guess:g02:noor',
    'guess:g01:ada',
    'daily:2026-03-02',
  ]);
  expect(todayOf(answered, today)).toEqual({ mine: true, partner: true });
  // "rather:r01" is done, so r02 is next, and the partner has answered it. The partner's one entry
  // for likely was skipped, which doesn't count as an answer. The guess offered is keyed by Ada
  // herself, as she writes it first.
  const { rather, likely, guess } = offersOf(answered, 'ada');
  expect([rather?.round, rather?.isWaiting, likely?.isWaiting, guess?.round]).toEqual([
    'rather:r02',
    true,
    false,
    'guess:g02:ada',
  ]);
});

it('keeps a game that has changed while the list was read', () => {
  // The three have different ids. The list that was read lacks both others: the one from 3 is
  // newer than the game read at 2 and stays, the one from 1 is dropped.
  const [old, fresh, read] = [1, 3, 2].map((updatedAt) => aGame({ id: `${updatedAt}`, updatedAt }));
  expect(laterOfAll([fresh, old] as never, [read] as never)).toEqual([fresh, read]);
});

it('starts one game for two quick presses, and says why there is none', async () => {
  quiet();
  const { run, state } = createAttempts();
  const act = vi.fn<() => Promise<void>>(async () => {});
  const attempt = { where: 'test', act, fallback: 'Try again.' };
  // The first run sets busy before it awaits anything, so the second finds it set and answers
  // false without calling act.
  expect(await Promise.all([run(attempt), run(attempt)])).toEqual([true, false]);
  expect(act).toHaveBeenCalledOnce();
  act.mockRejectedValue(new Error('too_many_open'));
  // Doesn't reject: the error ends up as a sentence in the state, and busy is false again.
  await run(attempt);
  expect(state.get()).toEqual({ busy: false, error: 'You have two games waiting to start already.' });
});

it('says why a reset was refused, and shows the one that is open', async () => {
  quiet();
  let reset: ScoreResetState = NO_RESET;
  const calls = {
    rows: async () => [],
    // Reads the variable when it is called, so a read after ask sees the request that ask has put
    // there.
    reset: async () => reset,
    ask: vi.fn<() => Promise<void>>(async () => {
      // The request is set before the throw, as if somebody else had asked in the meantime.
      reset = { ...NO_RESET, requestId: 'r', mineToAgree: true };
      throw new Error('reset_pending');
    }),
    agree: async () => 'done',
    cancel: async () => {},
  };
  const scores = createScoreState('room', calls);
  await scores.run('ask');
  // The refusal gives the error, and the request is there although ask itself failed.
  expect(scores.state.get()).toMatchObject({
    busy: false,
    reset: { requestId: 'r' },
    error: 'A reset is already waiting for answers.',
  });
  // An action that succeeds clears the error of the one before, and "done" is turned into the
  // notice.
  await scores.run('agree');
  expect(scores.state.get()).toMatchObject({
    error: null,
    notice: 'Everyone agreed. The scores start again from now.',
  });
});
