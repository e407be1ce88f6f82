/*
 * Checks the pure functions behind the board, the viewer and the time labels. A small cast in two
 * rooms and one list of moments serve the tests of grouping, opening and stepping, and `told`
 * shortens a board to strings that are easy to compare. The ring, the ages and the cover times are
 * checked with numbers of their own, mostly at the edges where a result changes.
 */
import { expect, it } from 'vitest';
import type { Room, RoomPerson } from '@/rooms/room';
import type { Spark } from '../spark';
import {
  ageLabel,
  buildBoard,
  coverTime,
  homeBoard,
  leftLabel,
  openingMoment,
  ringSegments,
  stepViewer,
  viewerOrder,
} from './board';

/** Members are named by person and room, as in "noor@walks". */
const person = (memberId: string): RoomPerson => {
  // "noor@walks" and "noor@home" become two members with the one user id "noor", and the grouping
  // across rooms rests on that.
  const [userId = ''] = memberId.split('@');
  return { memberId, userId, name: userId, tone: 'sage', isSelf: userId === 'me' } as RoomPerson;
};
const walks = ['me@walks', 'noor@walks', 'sam@walks'].map(person);
const home = ['me@home', 'noor@home', 'lea@home'].map(person);
const people = [...walks, ...home];

/** A moment is named by its hour. */
const at = (hour: number, authorMember: string) =>
  ({ id: `${hour}`, authorMember, createdAt: `2027-01-01T${hour}:00:00+00:00` }) as Spark;

/**
 * The list runs newest first, while boards list items oldest first, so the tests notice a missing
 * sort. "gone@walks" is not among the people, and `buildBoard` leaves that moment out.
 */
const moments = [
  at(22, 'me@home'),
  at(21, 'sam@walks'),
  at(20, 'noor@home'),
  at(19, 'gone@walks'),
  at(18, 'noor@walks'),
  at(17, 'lea@home'),
  at(16, 'noor@walks'),
  at(15, 'me@walks'),
];

/** As in "noor 16+ 18 20+", where a plus says new. */
const told = (board: ReturnType<typeof homeBoard>) =>
  board && {
    mine: board.mine.map(({ id }) => id).join(' '),
    others: board.others.map((author) =>
      [author.userId, ...author.items.map(({ id, seen }) => (seen ? id : `${id}+`))].join(' '),
    ),
  };

// With 21 seen, sam has nothing new and drops behind noor and lea, although his moment is the
// newest of all. Between those two, noor leads because her 20 is newer than lea's 17.
it.each<[name: string, seen: string[], others: string[]]>([
  ['all are new', [], ['sam 21+', 'noor 16+ 18+ 20+', 'lea 17+']],
  ['the newest person is seen', ['21'], ['noor 16+ 18+ 20+', 'lea 17+', 'sam 21']],
  ['only the oldest person is new', ['21', '16', '18', '20'], ['lea 17+', 'sam 21', 'noor 16 18 20']],
])('puts everything that one person shows in one place, and what is new first: %s', (_, seen, others) => {
  expect(told(buildBoard(moments, people, new Set(seen)))).toEqual({ mine: '15 22', others });
});

// Noor's 20 was posted at home but counts for the walks, because the filter compares user ids
// rather than member ids. Lea is not in that room, so her 17 is gone.
it.each<[string, Pick<Room, 'kind'> | null, RoomPerson[], ReturnType<typeof told>]>([
  [
    'a circle, also what its members show elsewhere',
    { kind: 'friends' },
    walks,
    { mine: '15 22', others: ['sam 21+', 'noor 16+ 18+ 20+'] },
  ],
  ['a couple', { kind: 'couple' }, walks, null],
  ['no room', null, walks, null],
  ['a circle that shows nothing', { kind: 'friends' }, [person('eli@walks')], null],
])('shows on the home of %s', (_, room, inRoom, board) => {
  expect(told(homeBoard(room, moments, people, inRoom, new Set()))).toEqual(board);
});

// In the third case 18 lies between two seen moments and is still found: the search takes the
// first unseen item, not the one after the last seen.
it.each([
  [[], '16'],
  [['16'], '18'],
  [['16', '20'], '18'],
  [['16', '18', '20'], '16'],
])('opens the first that is new, or else the first: seen %j', (seen, id) => {
  const noor = buildBoard(moments, people, new Set(seen)).others.find(({ userId }) => userId === 'noor');
  expect(noor && openingMoment(noor)).toBe(id);
});

// For 19 no person is found, so `viewerOrder` falls back to the member id of the moment itself. No
// moment has the id 14, which gives an empty list.
it.each([
  ['18', '16 18 20'],
  ['19', '19'], // somebody whom the user shares no room with any more
  ['14', ''],
])('steps through all that the author of %s shows', (id, ids) => {
  expect(
    viewerOrder(moments, people, id)
      .map((moment) => moment.id)
      .join(' '),
  ).toBe(ids);
});

it('stays at the first moment, and closes after the last', () => {
  expect([stepViewer(0, 3, 'previous'), stepViewer(1, 3, 'next'), stepViewer(2, 3, 'next')]).toEqual([0, 2, 'close']);
});

it.each([1, 2, 12, 40, 200])('cuts a ring into %i equal segments that can be told apart', (count) => {
  // 29 and 5 are the radius and the gap that `MomentRing` passes.
  const round = 2 * Math.PI * 29;
  const segments = ringSegments(count, 29, 5);
  expect(segments).toHaveLength(count);
  for (const [index, { length, rest, offset }] of segments.entries()) {
    expect(length + rest).toBeCloseTo(round);
    // A dash starts at its offset with the sign turned. Two segments on a ring of about 182.2 have
    // their middles near 45.6 and 136.7, whatever the gap.
    const middle = -offset + length / 2;
    expect(middle).toBeCloseTo(((index + 0.5) * round) / count);
    expect(length).toBeGreaterThan(0);
    // A single segment is the whole ring and has no rest.
    expect(rest > 0).toBe(count > 1);
  }
});

const MINUTE = 60_000;
const now = Date.parse('2027-01-01T12:00:00Z');
const away = (ms: number) => new Date(now + ms).toISOString();

// A time 5 ms ahead of the clock floors to -1 minutes and still reads as now. Hours are never
// turned into days, so 1,800 minutes stay 30h.
it.each([
  [-5, 'now'],
  [59_999, 'now'],
  [MINUTE, '1m ago'],
  [60 * MINUTE - 1, '59m ago'],
  [60 * MINUTE, '1h ago'],
  [1_800 * MINUTE, '30h ago'],
])('calls what is %i ms old %s', (ms, label) => expect(ageLabel(away(-ms), now)).toBe(label));

// Hours are rounded up: 61 minutes make 2, while exactly 60 make 1, which already counts as less
// than an hour. A time that has passed reads the same.
it.each([
  [-MINUTE, 'less than an hour left'],
  [60 * MINUTE, 'less than an hour left'],
  [61 * MINUTE, '2h left'],
  [1_440 * MINUTE - 5, '24h left'],
])('says what is left of %i ms: %s', (ms, label) => expect(leftLabel(away(ms), now)).toBe(label));

// Half of 600 ms is 0.3 s. Half of 10,000 ms would be 5 s and is capped at 0.5, which is also the
// answer for a length of zero or null.
it.each([
  [600, 0.3],
  [10_000, 0.5],
  [0, 0.5],
  [null, 0.5],
])('takes the picture of a video of %s ms at %s s', (ms, seconds) => expect(coverTime(ms)).toBe(seconds));
