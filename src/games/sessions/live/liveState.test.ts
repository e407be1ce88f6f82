/*
 * Checks how a live game keeps its state when reads, the feed and actions cross each other, fail
 * or come twice. Most tests build a `world`, a live game with a faked server: they change what
 * `read` answers, push games through `tell`, and then look at the store. The table near the end
 * tries `hasCounted` on its own, and the last test drives `askWhileDue` with a faked clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import type { RematchListener } from '../data/gameFeeds';
import { aGame } from '../model/circleGame.fake';
import { askWhileDue } from './askWhileDue';
import { hasCounted } from './counted';
import { createLiveGame } from './liveState';

// `void` matters: Vitest runs a function returned from `beforeEach` as a cleanup, and the spy is
// itself a function.
beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => void vi.useRealTimers());

const lost = new TypeError('Failed to fetch');
/**
 * `moved` is one move and one `updatedAt` later than `mine`, so it wins whichever of them arrives
 * first.
 */
const mine = aGame({ turn: 'ada', moves: 2, updatedAt: 2 });
const moved = aGame({ turn: 'noor', moves: 3, updatedAt: 3 });

/**
 * `start` swaps in the real listeners, so `tell` and `rematch` are handed out as functions that
 * look them up when called. Without a change, `read` answers `mine`.
 */
function world() {
  let tell = (_game: CircleGame) => {};
  let rematch: RematchListener = { made: () => {} };
  const read = vi.fn<() => Promise<CircleGame | null>>(async () => mine);
  const live = createLiveGame('game', {
    read,
    follow: (_, hear) => {
      tell = hear;
      return () => {};
    },
    followNext: (_, listener) => {
      rematch = listener;
      return () => {};
    },
    where: { game: 'game', step: 'game' },
    // Gives the fallback back unchanged, so a test can expect the very sentence it passed to
    // `act`.
    sentence: (_, fallback) => fallback,
    counted: (...seen) => hasCounted('ada', ...seen),
  });
  const went: string[] = [];
  live.start((id) => went.push(id));
  return { live, read, went, tell: (game: CircleGame) => tell(game), rematch: () => rematch };
}

it('never shows an older state over a newer one', async () => {
  const { live, tell } = world();
  tell(moved);
  await live.read(); // answers what was before the move
  expect(live.state.get().game).toBe(moved);
});

// Without a game a failed read shows as "failed"; the first game to arrive clears the error
// whatever it was.
it('forgets that the first read failed once a game comes', async () => {
  const { live, read, tell } = world();
  read.mockRejectedValueOnce(new Error('broken'));
  await live.read();
  expect(live.state.get()).toMatchObject({ phase: 'failed', error: "We couldn't load this game. Try again." });
  tell(mine);
  expect(live.state.get()).toMatchObject({ phase: 'read', error: null });
});

it('takes the game from somebody who may no longer see it', async () => {
  const { live, read } = world();
  await live.read();
  read.mockResolvedValueOnce(null);
  await live.read();
  expect(live.state.get()).toMatchObject({ phase: 'gone', game: null });
});

// The guard is set before the first await, so the second call ends at once. `busy` couldn't do
// this, as it is only set from a timer.
it('sends one of two moves that are made within a frame', async () => {
  const { live } = world();
  await live.read();
  const send = vi.fn<() => Promise<void>>(async () => {});
  await Promise.all([live.act('move', send, ''), live.act('move', send, '')]);
  expect(send).toHaveBeenCalledTimes(1);
  expect(live.state.get().busy).toBe(false);
});

// After a failure `act` reads again, and that game decides. Here it has gone from 2 moves to 3, so
// the move counted and no error shows.
it('says nothing of a move that counted, although its answer was lost', async () => {
  const { live, read, tell } = world();
  await live.read();
  read.mockResolvedValueOnce(moved);
  expect(await live.act('move', () => Promise.reject(lost), "That move didn't count.")).toBe(true);
  expect(live.state.get().error).toBeNull();

  // Here the second read fails too, so the sentence shows until the feed brings the moved game.
  // The remembered failure is then checked once more and the sentence goes.
  const again = world();
  await again.live.read();
  again.read.mockRejectedValueOnce(lost); // still without a network
  expect(await again.live.act('move', () => Promise.reject(lost), "That move didn't count.")).toBe(false);
  expect(again.live.state.get().error).toBe("That move didn't count.");
  again.tell(moved);
  expect(again.live.state.get().error).toBeNull();
  tell(moved);
});

// `known` only stores the id. The rematch uses up the way out, so the feed's `made` finds none
// left and `went` holds a single entry.
it('goes along into a rematch once, and not into one that was there before', async () => {
  const { live, went, rematch } = world();
  await live.read();
  rematch().known?.('old');
  expect([live.state.get().nextId, went]).toEqual(['old', []]);
  await live.rematch(async () => 'next');
  rematch().made('next'); // the feed tells of it, too
  expect(went).toEqual(['next']);
});

// Each row gives the step, what changed in the game, the error and whether it counted. Rows two
// and three differ only in `moves` going from 2 to 3, which turns the answer. For a timed answer
// progress alone isn't enough: the eighth row turns true with a score or with another round.
it.each<[string, Partial<CircleGame>, string, boolean]>([
  ['join', { players: ['noor', 'ada'] }, 'lost', true],
  ['join', { players: ['noor', 'sam'] }, 'full', false],
  ['join', { players: ['noor', 'sam'], moves: 3 }, 'full', true],
  ['leave', { status: 'won' }, 'lost', true],
  ['roll', { progress: [1] }, 'already_rolled', true],
  ['answer', { kind: 'trivia', progress: [1], round: 1 }, 'lost', true],
  ['answer', { kind: 'trivia', progress: [1], round: 1 }, 'not_this_question', false],
  ['answer', { kind: 'trivia', timed: true, progress: [1], round: 1 }, 'lost', false],
  ['answer', { kind: 'trivia', timed: true, progress: [1], round: 1, scores: [1] }, 'lost', true],
  ['answer', { kind: 'trivia', timed: true, progress: [1], round: 0 }, 'lost', true],
  ['move', { moves: 2 }, 'illegal_move', false],
])('knows whether this counted: %s %o after %s', (step, now, error, counted) => {
  // Takes the clock setting from the row, so that a timed game was timed before the action as
  // well.
  const before = { ...mine, timed: now.timed ?? false };
  expect(hasCounted('ada', step, before, aGame({ ...mine, ...now }), new Error(error))).toBe(counted);
});

// The third request comes at 7,000 ms and not yet at 6,999. The clock moves without an await
// between the steps, so the asking doesn't wait for earlier answers.
it('asks the server about a clock until it has acted', async () => {
  vi.useFakeTimers();
  const ask = vi.fn<() => Promise<void>>(async () => {});
  const stop = askWhileDue(ask);
  const asked = [0, 2_000, 4_999, 1].map((ms) => {
    vi.advanceTimersByTime(ms);
    return ask.mock.calls.length;
  });
  stop();
  vi.advanceTimersByTime(60_000);
  expect([...asked, ask.mock.calls.length]).toEqual([1, 2, 2, 3, 3]);
});
