/*
 * Checks which games make the phone ring and what a lobby says of itself. `phone` builds the calls
 * on fake sources and keeps the callbacks they are given, so a test can report a game as if it had
 * just arrived and read which call is up. `createPlayCalls` remembers the games that have rung for
 * as long as its module is loaded, so a new test needs game ids that no earlier one has used up.
 */
import { expect, it, vi } from 'vitest';
import type { CircleGame, CoupleGame } from '@/backend/models/game';
import { aGame } from '../model/circleGame.fake';
import { lobbyView } from './lobbyView';
import { createPlayCalls } from './playCalls';

const ROOM = 'us';
const quietly = async () => {};

/** The user is ada, her partner noor. */
function phone() {
  // Does nothing until `start` subscribes and the fakes below put the real listeners here.
  let tellCouple: (game: CoupleGame) => void = () => {};
  let tellCircle: (game: CircleGame) => void = () => {};
  const isThere = vi.fn<() => Promise<boolean>>(async () => false);
  const calls = createPlayCalls('ada', ROOM, {
    members: async () => [
      { userId: 'ada', name: 'Ada' },
      { userId: 'noor', name: 'Noor' },
    ],
    coupleGames: async () => [],
    circleGames: async () => [],
    // Keeps the listener, then returns an empty function as the way to stop.
    followCouple: (_, tell) => ((tellCouple = tell), () => {}),
    followCircle: (tell) => ((tellCircle = tell), () => {}),
  });
  // Has to come before anything is heard, as it is what fills `tellCouple` and `tellCircle`.
  calls.start(isThere);
  // A call appears only after the promise of `isThere` has settled, so the store is read after a
  // short wait and not right away.
  const hear = async (tell: () => void) => {
    tell();
    await vi.waitFor(quietly);
    return calls.call.get()?.gameId ?? null;
  };
  return {
    calls,
    isThere,
    couple: (fields: Partial<CoupleGame>) =>
      hear(() => tellCouple({ ...coupleGame, createdAt: Date.now(), ...fields })),
    // The first player counts as the caller, so by default Noor calls and Ada has a seat.
    circle: (fields: Partial<CircleGame>) =>
      hear(() => tellCircle(aGame({ circleId: ROOM, createdAt: Date.now(), players: ['noor', 'ada'], ...fields }))),
  };
}

const coupleGame: CoupleGame = {
  id: 'board',
  kind: 'tictactoe',
  players: ['noor', 'ada'],
  board: [],
  turn: 'noor',
  winner: null,
  moves: 0,
  status: 'active',
  endedBy: null,
  updatedAt: 0,
  createdAt: null,
};

it('calls once for a game that the partner has just started', async () => {
  const { calls, couple } = phone();
  // Three refusals: the user started the game herself, a move has been made, and the ringing time
  // of 30 seconds ended one second ago.
  expect(await couple({ id: 'own', players: ['ada', 'noor'] })).toBeNull();
  expect(await couple({ id: 'begun', moves: 1 })).toBeNull();
  expect(await couple({ id: 'old', createdAt: Date.now() - 31_000 })).toBeNull();
  expect(await couple({ id: 'a' })).toBe('a');
  // A game refused while another rings is not marked as shown, which is why `b` can still ring
  // further down.
  expect(await couple({ id: 'b' })).toBe('a'); // one at a time
  // The end of the game takes its call down, and the next line shows that the same id does not
  // ring twice.
  expect(await couple({ id: 'a', status: 'abandoned' })).toBeNull();
  expect(await couple({ id: 'a' })).toBeNull();
  expect(await couple({ id: 'b' })).toBe('b'); // it has not called yet
  calls.end();
});

it('asks the user to a trivia that the partner plays alone, until it begins', async () => {
  const { calls, circle } = phone();
  // The name arrives through a promise. A game heard before that would get a kicker with the
  // default "Your partner".
  await vi.waitFor(() => expect(calls.partner.get()).toBe('Noor'));
  const alone = { id: 'trivia', kind: 'trivia', players: ['noor'], pack: 'general' } as const;
  // The same game in another circle than the couple's room stays silent.
  expect(await circle({ ...alone, status: 'open', circleId: 'friends' })).toBeNull();
  expect(await circle({ ...alone, status: 'open' })).toBe('trivia');
  expect(calls.call.get()?.trivia).toEqual({
    title: 'General knowledge',
    kicker: 'Noor is playing alone',
    ask: true,
  });
  // An invitation holds only while the game is open, so its start clears the call although the
  // game itself goes on.
  expect(await circle({ ...alone, status: 'active' })).toBeNull();
});

it('covers no game that the user looks at already', async () => {
  const { circle, isThere } = phone();
  isThere.mockResolvedValue(true);
  expect(await circle({ id: 'rematch' })).toBeNull();
});

it('says who waits in a lobby, and what can be done there', () => {
  const game = aGame({
    kind: 'dice',
    status: 'open',
    seats: 8,
    players: ['noor', 'sam'],
    createdAt: 0,
    startsAt: 60_000,
  });
  const people = ['noor', 'sam', 'bo', 'ada'].map((userId) => ({ userId, state: 'unseen' as const }));
  const names = new Map([
    ['noor', 'Noor'],
    ['bo', 'Bo'],
  ]);
  // Bo and Ada are both invited and unseen, but the line leaves out the user herself, so it names
  // Bo alone.
  const lobby = { game, roster: { people: people.slice(2), mutedByMe: false }, names };
  // The start is 45 of 60 seconds away, hence 0:45 and a part of 0.75.
  expect(lobbyView(lobby, 'ada', 15_000, undefined)).toMatchObject({
    clock: '0:45',
    part: 0.75,
    action: 'Join',
    waiting: '2 waiting',
    unseen: 'Bo was invited · not opened yet',
    kicker: 'Your circle · lobby',
    sub: 'Hosted by Noor',
  });
  expect(lobbyView(lobby, 'noor', 99_000, 'Home')).toMatchObject({
    clock: '0:00',
    action: 'Open',
    sub: 'Hosted by you',
  });
  const hidden = { ...lobby, game: { ...game, kind: 'hotcold', board: [1000, 1] } as const };
  expect(lobbyView(hidden, 'ada', 31_000, 'Home').invite.line).toBe('Noor is hiding within 1 km · starts in 0:29');
});
