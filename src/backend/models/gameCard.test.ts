/*
 * Checks the path from a raw game to what a user reads: the snapshot functions work out who is due
 * and who won, `gameCardView` puts that into words, and `turnLines` picks the games that wait for
 * the user. The tests share one trivia game with three players and an empty fourth seat, and
 * override only the fields a case is about. Countdowns are measured from a fixed `NOW`, so the
 * expected texts don't depend on the clock.
 */
import { expect, it } from 'vitest';
import type { CircleGame, GameKind } from './game';
import { gameCardOf, gameCardRoute, gameCardView, type MessageGameCard } from './gameCard';
import { circleSnapshot, coupleSnapshot, type HeldSnapshot, isMyTurn, turnLines } from './gameSnapshot';

/**
 * Taken from the parameter of `circleSnapshot`, so the helper fails to compile when that function
 * asks for a field it doesn't fill.
 */
type Fields = Parameters<typeof circleSnapshot>[0];
const game = (fields: Partial<CircleGame> = {}): Fields => ({
  kind: 'trivia',
  status: 'active',
  players: ['a', 'b', 'c', null],
  seats: 4,
  turn: null,
  round: 0,
  progress: [],
  board: [],
  winners: [],
  startsAt: null,
  ...fields,
});

// Each row overrides the shared game and names the seats due. In the trivia row round 2 waits for
// progress of 2 or less: "b" (2) and "c" (1) are due, "a" (3) is done, and the fourth seat has 0
// but nobody in it. In the dice row "c" has no entry in `progress`, which counts as 0. In the
// writer row seat 2 writes, so only "a" with 2 is still within round 1 plus 1.
it.each<[string, Partial<CircleGame>, due: string]>([
  ['nobody before it begins', { status: 'open', kind: 'dice', progress: [0, 0, 0, 0] }, ''],
  ['whoever has not answered the round', { round: 2, progress: [3, 2, 1, 0] }, 'bc'],
  ['whoever has not thrown', { kind: 'dice', progress: [1, 0] }, 'bc'],
  ['the one whose turn it is, of two', { kind: 'connect4', seats: 2, turn: 'b', progress: [0, 0] }, 'b'],
  ['both of a couple that answer the same', { seats: 2, players: ['a', 'b'], progress: [1, 0] }, 'b'],
  ['the one whose turn it is, round a table', { kind: 'story', turn: 'c', progress: [0, 0, 0] }, 'c'],
  ['everybody who has not written truths', { kind: 'truths', board: [0, 0], progress: [1, 0, 0] }, 'bc'],
  ['everybody but the writer', { kind: 'truths', board: [1, 2], round: 1, progress: [2, 0, 3] }, 'a'],
  ['nobody while truths are revealed', { kind: 'truths', board: [2, 1], progress: [0, 0, 0] }, ''],
  ['the drawer and who has not guessed', { kind: 'draw', board: [1, 1], round: 3, progress: [3, 3, 2] }, 'ac'],
  ['the drawer alone while choosing', { kind: 'draw', board: [0, 1], round: 3, progress: [0, 0, 0] }, 'a'],
  ['whoever is still out there', { kind: 'hotcold', progress: [0, 4, 2] }, 'ab'],
  ['nobody in a game without progress', { kind: 'hotcold' }, ''],
])('waits for %s', (_, fields, due) => {
  // User ids are single letters, so the joined string shows both who is due and that they come in
  // the order of their seats.
  expect(circleSnapshot(game(fields)).due.join('')).toBe(due);
});

it('finds the winner of a couple game by the seat', () => {
  const couple = { status: 'won', players: ['a', 'b'], turn: 'a' } as const;
  // Winners are seats counted from 1, so 2 means the second player. `turn` still holds "a", but
  // nobody is due once the game is no longer active.
  expect(coupleSnapshot({ ...couple, winner: 2 })).toMatchObject({ winners: ['b'], due: [], seats: 2 });
  // A seat that doesn't exist gives no winner instead of an undefined one.
  expect(coupleSnapshot({ ...couple, winner: 3 }).winners).toEqual([]);
  expect(coupleSnapshot({ ...couple, status: 'active', winner: null }).due).toEqual(['a']);
});

const CARD: MessageGameCard = { gameId: 'g', scope: 'circle', kind: 'trivia', from: 'a' };
const nameOf = (id: string) => id.toUpperCase();
const NOW = Date.parse('2026-01-05T09:00:00Z');
/**
 * Two of four seats are taken, and 75,000 ms before the start read as "1:15" on the card.
 */
const lobby = (fields: Partial<CircleGame>) =>
  circleSnapshot(game({ status: 'open', players: ['a', 'b', null, null], startsAt: NOW + 75_000, ...fields }));

// A start that has passed reads "0:00", not a negative time. With two seats the card leaves out
// the count and offers "Play" instead of "Join".
it.each<[me: string, HeldSnapshot, state: string, button: string]>([
  ['b', null, 'Loading', 'Play'],
  ['b', 'gone', 'Ended', 'See result'],
  ['c', lobby({}), 'Waiting for you · 2 of 4 · starts in 1:15', 'Join'],
  ['a', lobby({ startsAt: NOW - 1 }), 'Waiting for players · 2 of 4 · starts in 0:00', 'Play'],
  ['c', lobby({ seats: 2, players: ['a', 'b'] }), 'Full · starts in 1:15', 'Watch'],
  ['c', lobby({ seats: 2, players: ['a', null], startsAt: null }), 'Waiting for you', 'Play'],
  ['d', circleSnapshot(game()), 'In play', 'Watch'],
  ['a', circleSnapshot(game({ progress: [0, 0, 0] })), 'Your turn', 'Play'],
  ['a', circleSnapshot(game({ kind: 'story', turn: 'b' })), "B's turn", 'Play'],
  ['a', circleSnapshot(game({ status: 'won', winners: ['a', 'b'] })), 'You won', 'See result'],
  ['b', circleSnapshot(game({ status: 'won', winners: ['a', 'b'] })), 'You won', 'See result'],
  ['c', circleSnapshot(game({ status: 'won', winners: ['a', 'b'] })), 'A and B won', 'See result'],
  ['b', circleSnapshot(game({ status: 'draw' })), 'Draw', 'See result'],
])('shows %s the card of a game (case %#)', (me, snapshot, state, button) => {
  expect(gameCardView(CARD, snapshot, me, nameOf, NOW)).toEqual({
    kicker: 'Trivia',
    line: me === 'a' ? 'You started Trivia' : 'A started Trivia',
    state,
    button,
  });
});

it('reads a game only of a known kind, and leads to it', () => {
  const row = { game_id: 'g', game_scope: 'couple', game_kind: 'ayo', game_from: 'a' };
  // The scope alone picks the route, so this Ayo of a couple leads to the couples' page.
  const card = gameCardOf(row);
  expect(card && gameCardRoute(card)).toBe('/couples/game/g');
  expect(gameCardRoute(CARD)).toBe('/games/play/g');
  expect(gameCardOf({ ...row, game_kind: 'chess' })).toBeNull();
  expect(gameCardOf({ ...row, game_from: null })).toBeNull();
});

it('names at most three games that wait for the user, each once', () => {
  const mine = circleSnapshot(game({ progress: [0] }));
  const theirs = circleSnapshot(game({ kind: 'story', turn: 'b' }));
  // "1" comes twice but takes one place, "2" waits for somebody else, and "4" fills the third
  // place, so "5" is left out.
  const games = ['1', '1', '2', '3', '4', '5'].map((id) => ({
    id,
    kind: 'ayo' as GameKind,
    snapshot: id === '2' ? theirs : mine,
  }));
  expect(turnLines('circle', games, 'a')).toEqual(
    ['1', '3', '4'].map((gameId) => ({ gameId, scope: 'circle', label: 'Your turn: Ayo' })),
  );
  expect(isMyTurn(mine, null)).toBe(false);
});
