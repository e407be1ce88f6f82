/*
 * Checks the words and numbers that players and watchers get from a game: the turn line, the
 * effect of a wall, the ending, the standing and the rematch label. `gameOf` builds a board in the
 * stored layout, and `viewOf` turns it into the view that the wording functions take. Since the
 * texts are compared exactly, a change of wording must be made here too.
 */
import { expect, it } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import { aGame } from '@/games/sessions/model/circleGame.fake';
import { checkWall } from './blockadeRules';
import { againOf, placesBeside, resultOf, standingOf, turnLine, viewOf, wallWords } from './blockadeView';

/**
 * Ids outside this list, and null, become "Someone".
 */
const nameOf = (user: string | null) => ({ ada: 'Ada', noor: 'Noor', sam: 'Sam' })[user ?? ''] ?? 'Someone';

/** Ada on 76 and Noor on 4, with these walls of Noor's. */
const gameOf = (fields: Partial<CircleGame> = {}, walls: number[] = []) =>
  aGame({
    kind: 'blockade',
    turn: 'ada',
    board: [
      10,
      76,
      4,
      -1,
      -1,
      8,
      9,
      0,
      0,
      2,
      0,
      0,
      0,
      walls.at(-1) ?? 0,
      walls.length ? 2 : 0,
      ...walls.map((w) => 2000 + w),
    ],
    ...fields,
  });

/**
 * Without a number for `left` the line has no clock; 0 still shows one.
 */
const lineFor = (me: string | null, game: CircleGame, left: number | null = null) =>
  turnLine(viewOf(game, me, nameOf), left);

it('says how far it is, and who has just built', () => {
  expect(lineFor('ada', gameOf())).toBe('8 steps to the top.');
  // Wall 173 lies right above Ada's cell 76, so she must step aside first and 8 becomes 9.
  // `gameOf` also makes it the last move, by seat 2, which brings in the builder's name.
  expect(lineFor('ada', gameOf({ timed: true }, [173]), 12)).toBe(
    'Noor put a wall down. 9 steps to the top. · 12 s left',
  );
  expect(lineFor('noor', gameOf())).toBe('You’re 8 steps from the top.');
  expect(lineFor(null, gameOf(), 0)).toBe('Watching · 0 s left');
});

it('takes nobody for the holder of an empty seat', () => {
  // The viewer, the turn and seat 1 are all null here, so comparing them alone would make the
  // watcher a player on turn. Seat 1 still has a pawn on 76, but without a holder it isn't listed.
  const view = viewOf(gameOf({ players: [null, 'noor'], turn: null }), null, nameOf);
  expect([view.mySeat, view.isMine, view.players.map(({ seat }) => seat)]).toEqual([0, false, [2]]);
});

it('tells what a wall does to the rival, and why it can’t lie', () => {
  const { board, rival } = viewOf(gameOf(), 'ada', nameOf);
  const words = (code: number) => wallWords(checkWall(board, 1, code), rival);
  // Wall 103 closes the side below Noor's cell 4 and costs one step aside. Wall 100 covers columns
  // 0 and 1, away from that way, so there is no detour to explain.
  expect(words(103)).toEqual({ label: 'Noor’s path: 8 → 9 steps', caption: 'Dashed = Noor’s new detour' });
  expect(words(100)).toEqual({ label: 'Noor’s path: 8 → 8 steps', caption: null });
  expect(words(108).label).toBe('Walls can’t cross or overlap');
  // These four middles are equally far from cell 4; sorting keeps the test free of their order.
  expect(placesBeside(board.walls, 4).slice(0, 4).sort()).toEqual([103, 104, 203, 204]);
  // Two kinds with 64 places give 128. Wall 103 rules out itself, 102 and 104, which overlap it,
  // and 203, which crosses it.
  expect(placesBeside([103], 4)).toHaveLength(128 - 4);
});

it('tells the end to the winner, to the other one, and when there is none', () => {
  // Ada stands on 4 in her goal row. Noor on 49 is in row 5 and has three rows to go to row 8,
  // which gives the "3 steps behind".
  const board = [10, 4, 49, -1, -1, 8, 9, 0, 0, 2, 0, 0, 0];
  const won = gameOf({ status: 'won', winners: ['ada'], progress: [14, 13], board });
  const told = (me: string | null, game: CircleGame) => resultOf(game, me, nameOf, viewOf(game, me, nameOf));
  expect(told('ada', won)).toEqual({
    title: 'You made it through',
    sub: '14 moves · Noor was 3 steps behind',
    stats: [
      { label: 'Walls used', value: '2 of 10' },
      { label: 'Best wall', value: '+2 steps for Noor' },
    ],
  });
  expect(told('noor', won)).toMatchObject({
    title: 'Ada made it through',
    sub: 'Ada got there first · you were 3 steps behind',
  });
  // A forfeit replaces the whole line below the title, moves and distance included, and the title
  // no longer speaks of making it through.
  const left = { ...won, forfeit: 'left', endedBy: 'noor' } as const;
  expect(told('ada', left)).toMatchObject({ title: 'You won', sub: 'Noor left.' });
  expect(told('noor', { ...left, forfeit: 'time' })).toMatchObject({ title: 'Ada won', sub: 'You ran out of time.' });
  expect(told(null, gameOf({ status: 'abandoned' }))).toEqual({
    title: 'This game ended',
    sub: 'Nobody reached the far side.',
    stats: [],
  });
});

it('counts who leads, and says who goes first', () => {
  const { rival } = viewOf(gameOf(), 'ada', nameOf);
  const wins = (mine: number, theirs: number) =>
    new Map([
      ['ada', { wins: mine, played: 3 }],
      ['noor', { wins: theirs, played: 3 }],
    ]);
  // An empty map and null both fall back to the game's name.
  expect([wins(2, 1), wins(0, 3), wins(1, 1), new Map(), null].map((each) => standingOf(each, 'ada', rival))).toEqual([
    'Game 3 · you lead 2–1',
    'Game 3 · you trail 0–3',
    'Game 3 · level at 1–1',
    'Blockade',
    'Blockade',
  ]);
  // Seat 2 of the ended game, Noor's, is the one told to go first.
  expect(againOf(gameOf(), 'noor', nameOf)).toBe('Rematch · you go first');
  expect(againOf(gameOf(), 'ada', nameOf)).toBe('Rematch · Noor goes first');
  expect(againOf(gameOf({ seats: 4 }), 'ada', nameOf)).toBe('Play again');
});
