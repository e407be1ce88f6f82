/*
 * Checks the rules of circle games as plain functions: reading rows, keeping the newer state,
 * seats, clocks, scores, and the sentences made from them. aGame fills in whatever fields a case
 * does not name, so a change to its defaults can alter what a case means. The sentences are worded
 * for the user 'ada', who becomes 'You' in them.
 */
import { expect, it } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import { aGame } from './circleGame.fake';
import {
  canBegin,
  canJoin,
  clockDue,
  doneCount,
  facesOf,
  hasBegun,
  neverBegan,
  secondsLeft,
  toCircleGame,
  topScorer,
} from './circleGame';
import { leaveLabel, statusLine } from './gameLines';
import { laterOf, laterOfAll, withGame } from './latest';
import { refusalLine, refusalOf } from './refusals';
import { leaderLine, standings } from './standings';

/**
 * These full ids serve the row test. Elsewhere the quoted short names are the ids, and nameOf
 * makes 'Ada' of 'ada' by raising the first letter.
 */
const [ada, noor, sam] = [1, 2, 3].map((n) => `00000000-0000-4000-8000-00000000000${n}`);
const nameOf = (id: string | null) => (id ? `${id[0]?.toUpperCase()}${id.slice(1)}` : 'Someone');

it('reads a row as it may arrive, and none of a kind or status that it does not know', () => {
  // The row has gaps on purpose: progress is null and timed is absent, and they must come out as
  // [] and false. The text 'NULL' has to count as an empty place, just like a real null.
  const row = {
    id: ada,
    constellation_id: noor,
    kind: 'dice',
    seats: 8,
    players: [ada, null, 'NULL', sam],
    status: 'active',
    board: [1, 2],
    progress: null,
    updated_at: '2026-01-05T09:00:00.000001+00:00',
  };
  const game = toCircleGame(row);
  expect(game).toMatchObject({ players: [ada, null, null, sam], board: [1, 2], progress: [], timed: false });
  // A JavaScript Date holds whole milliseconds and would make these two stamps equal, so the
  // reading must keep the finer digits.
  const next = toCircleGame({ ...row, updated_at: '2026-01-05T09:00:00.000002+00:00' });
  expect(game && next && laterOf(next, game)).toBe(next); // a microsecond tells them apart
  expect(toCircleGame({ ...row, kind: 'chess' })).toBeNull();
  expect(toCircleGame({ ...row, status: 'paused' })).toBeNull();
});

it('never goes back to an older state of a game', () => {
  const [old, shown, other] = [aGame({ updatedAt: 1 }), aGame({ updatedAt: 2 }), aGame({ id: 'other', updatedAt: 3 })];
  // The older state arrives as the news in both calls and must lose; a game not yet in the list
  // goes to its front.
  expect(laterOfAll([shown], [old])).toEqual([shown]);
  expect(withGame([shown], old)).toEqual([shown]);
  expect(withGame([shown], other)).toEqual([other, shown]);
});

it('lets people in and begin by the seats', () => {
  const open = { status: 'open', kind: 'bottle', seats: 3 } as const;
  expect(canJoin(aGame({ ...open, players: ['ada', null] }), 'sam')).toBe(true);
  // The length of players is held against seats: three places are used up here though two people
  // sit in them, while ['ada', null] above still leaves a third.
  expect(canJoin(aGame({ ...open, players: ['ada', null, 'noor'] }), 'sam')).toBe(false); // an empty place counts
  expect(canBegin(aGame({ ...open, players: ['ada', 'noor'] }), 'ada')).toBe(false);
  expect(canBegin(aGame({ ...open, players: ['ada', 'noor', 'sam'] }), 'ada')).toBe(true);
  expect(canBegin(aGame({ status: 'open', kind: 'trivia' }), 'ada')).toBe(false); // two begin by themselves
});

it('tells the clock of a move by whole seconds', () => {
  const game = aGame({ timed: true, deadline: 5000 });
  // Seconds are rounded up: at 3999 there are 1001 ms left, which gives 2, and at 4999 the last
  // millisecond still gives 1. Past the deadline the result stays 0 and does not turn negative.
  expect([3999, 4000, 4999, 5000, 9000].map((now) => secondsLeft(game, now))).toEqual([2, 1, 1, 0, 0]);
  expect(clockDue(game, 4999)).toBe(false);
  // No clock must give null and not 0, which would read as time run out.
  expect(
    [{ timed: false }, { status: 'won' } as const, { deadline: null }].map((x) => secondsLeft({ ...game, ...x }, 0)),
  ).toEqual([null, null, null]);
});

it('reads dice and scores', () => {
  // Each seat owns two neighbouring places of the board. Seat 0 reads 1 and 2.
  expect(facesOf({ board: [1, 2, 3, 0] }, 0)).toEqual([1, 2]);
  // Seat 1 finds 3 and 0, where the 0 is no face, and seat 2 lies beyond the end; both give null.
  expect([1, 2].map((seat) => facesOf({ board: [1, 2, 3, 0] }, seat))).toEqual([null, null]);
  // In round 2 a player is done at a progress of 3. Ada is, Sam at 2 is not, and the 3 of the
  // empty seat must not count, hence 1 of 2.
  const trivia = aGame({ kind: 'trivia', players: ['ada', null, 'sam'], round: 2, progress: [3, 3, 2] });
  expect(doneCount(trivia)).toEqual({ done: 1, of: 2 });
  // A single player is on top even without a score, but two who are level yield nobody.
  expect([topScorer(['ada'], []), topScorer(['ada', 'noor'], [0, 0]), topScorer([], [])]).toEqual(['ada', null, null]);
});

/**
 * A base for the cases below; fields written after the spread replace its own, as kind does for
 * 'hotcold'.
 */
const three = { kind: 'dice', seats: 8, players: ['ada', 'noor', 'sam'] } as const;
// Each case pairs fields with the sentence Ada should read. In 'Question 2 of 10. 1 of 3
// answered.' round 1 is the second question, and of the progress [2, 1, 1] one player has reached
// 2.
it.each<[Partial<CircleGame>, string]>([
  [{ status: 'open' }, 'Waiting for a second player.'],
  [{ ...three, status: 'open' }, 'Start when everyone is in.'],
  [{ ...three, status: 'open', players: ['noor', 'ada'] }, 'Waiting for Noor to start.'],
  [{ ...three, kind: 'bottle', status: 'open', players: ['ada'] }, 'Waiting for two more to join.'],
  [{ ...three, status: 'open', players: ['ada'] }, 'Waiting for someone to join.'],
  [{ turn: 'ada' }, 'Your turn.'],
  [{ turn: 'noor' }, "Noor's turn."],
  [{ ...three, kind: 'hotcold', board: [] }, "You're hiding."],
  [{ ...three, kind: 'hotcold', board: [0, 2] }, 'Noor is hiding.'],
  [{ ...three, kind: 'trivia', round: 1, progress: [2, 1, 1] }, 'Question 2 of 10. 1 of 3 answered.'],
  [{ ...three, progress: [1, 1, 0] }, '2 of 3 rolled.'],
  [{ status: 'won', winners: ['ada', 'noor'] }, 'You won!'],
  [{ status: 'won', winners: ['noor', 'sam'] }, 'Noor and Sam won.'],
  [{ status: 'won', winners: ['noor'], endedBy: 'ada', forfeit: 'time' }, 'You ran out of time. Noor won.'],
  [{ status: 'won', winners: ['ada'], endedBy: 'noor', forfeit: 'left' }, 'Noor left. You won!'],
  [{ status: 'won', forfeit: 'left', endedBy: 'noor' }, 'This game is over.'],
  [{ status: 'abandoned', endedBy: 'ada' }, 'You ended this game.'],
  [{ status: 'abandoned', startsAt: 1, players: ['ada', null] }, 'Nobody else joined in time.'],
  [{ status: 'abandoned' }, 'This game ended.'],
])('says how a game stands (case %#)', (fields, line) => {
  expect(statusLine(aGame(fields), 'ada', nameOf)).toBe(line);
});

// The label depends on the user's seat and on what would remain. Ada cancels her own lobby but
// leaves Noor's, and one player fewer puts a bottle game of three below the number it needs to
// begin, while truthdare can be left.
it.each<[Partial<CircleGame>, string]>([
  [{ status: 'open', players: ['ada'] }, 'Cancel this game'],
  [{ status: 'open', players: ['noor', 'ada'], kind: 'dice', seats: 8 }, 'Leave this game'],
  [{ timed: true }, 'Give up'],
  [{}, 'End this game'],
  [{ kind: 'bottle', seats: 8, players: ['ada', 'noor', 'sam'] }, 'End this game'],
  [{ kind: 'truthdare', seats: 8, players: ['ada', 'noor', 'sam'] }, 'Leave this game'],
])('names what leaving does (case %#)', (fields, label) => {
  expect(leaveLabel(aGame(fields), 'ada')).toBe(label);
});

it('tells a lobby that nobody came to from a game that began', () => {
  // A start time with one player marks a lobby nobody came to; with the default two players the
  // same fields do not.
  expect(neverBegan(aGame({ status: 'abandoned', startsAt: 1, players: ['ada'] }))).toBe(true);
  expect(neverBegan(aGame({ status: 'abandoned', startsAt: 1 }))).toBe(false);
  expect(hasBegun(aGame({ status: 'abandoned' }))).toBe(false);
  // One entry in progress is enough for a game to have begun, even if it is 0.
  expect(hasBegun(aGame({ status: 'abandoned', progress: [0] }))).toBe(true);
});

it('gives each refusal its sentence, and no other failure one', () => {
  expect(refusalLine({ message: ' not_your_turn ' })).toBe("It's not your turn.");
  // A refusal can be recognised without having a sentence: refusalOf returns its code, and
  // refusalLine gives null.
  expect([refusalOf(new Error('no_such_pack')), refusalLine(new Error('no_such_pack'))]).toEqual([
    'no_such_pack',
    null,
  ]);
  // Apart from spaces around it, the code must match exactly. 'constructor' is a name that plain
  // objects inherit, so a careless lookup in a table would find something for it.
  expect(['Not_open', 'not open', 'constructor', undefined].map((message) => refusalLine({ message }))).toEqual([
    null,
    null,
    null,
    null,
  ]);
});

it('ranks who is level alike', () => {
  const row = (userId: string, played: number, wins: number) =>
    ({ userId, kind: 'dice', played, wins, playedMonth: 0, winsMonth: 0 }) as const;
  // Ada and Noor are level and share rank 1, which makes Sam third and not second; his wins equal
  // theirs, but he needed five games. Kim has played none and is left out.
  const table = standings([row('noor', 4, 3), row('ada', 4, 3), row('sam', 5, 3), row('kim', 0, 0)], 'all', 'all');
  expect(table.map(({ userId, rank }) => `${userId} ${rank}`)).toEqual(['ada 1', 'noor 1', 'sam 3']);
  expect(leaderLine(table, nameOf, 'ada')).toBe('You and Noor are level at the top.');
  expect(leaderLine(table.slice(1, 2), nameOf, 'ada')).toBe('Noor is leading.');
  // The row counts no games for the month, so that table is empty though the one for all time
  // would not be.
  expect(standings([row('ada', 4, 3)], 'all', 'month')).toEqual([]);
});
