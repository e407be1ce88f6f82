/*
 * Checks the game's rules, its reading of server answers, the sending of places, consent and cues,
 * without a phone or server. Time is faked and starts at 0, so the intervals and limits are tested
 * to the millisecond. The factories get plain functions in place of the device and the network.
 * Many tests run a row of inputs through one instance, because what it remembers from earlier ones
 * is the point.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import type { Fix } from '@/platform/place/location.types';
import { createHcConsent } from './hcConsent';
import { createHcCues } from './hcCues';
import { createFixSender, createHereNow } from './hcPlace';
import {
  ageLine,
  claimsOf,
  clock,
  hiderOf,
  nextHider,
  pingsLeft,
  resultRows,
  rowValue,
  stateOf,
  trendLine,
} from './hotColdRules';

// `void` makes the hook return nothing, as Vitest would call a returned function as clean-up.
beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

/**
 * Fills in just the fields that the rules read. The cast hides that the others are missing, so a
 * rule that starts to read one needs it added here.
 */
const game = (change: Partial<CircleGame>) =>
  ({ status: 'won', players: [], board: [], progress: [], scores: [], ...change }) as CircleGame;

// The second number on the board is the hider's seat, counted from 1: the 3 stands for 'noor', and
// 0 for nobody. A game that isn't active has no hider either.
it('reads who hides, who claims and what pings are left from the seats', () => {
  const players = ['ada', null, 'noor'];
  const begun = game({ status: 'active', players, board: [500, 3, 3, 2, 1], progress: [1, 1, 4] });
  expect([hiderOf(begun), hiderOf({ ...begun, status: 'open' }), hiderOf({ ...begun, board: [500, 0] })]).toEqual([
    'noor',
    null,
    null,
  ]);
  // Somebody without a seat, or nobody at all, has no pings left.
  expect([pingsLeft(begun, 'noor'), pingsLeft(begun, 'sam'), pingsLeft(begun, null)]).toEqual([1, 0, 0]);
  expect(claimsOf(begun)).toEqual([1]);
});

it('puts the fastest finder first and who gave up last, and lets the fastest hide next', () => {
  const players = ['hider', 'slow', 'gone', 'fast', 'late'];
  // The scores are seconds: 120 becomes "2:00" and comes before 300. The hider's 600 gets no row.
  // 'late' comes before 'gone' though seated after, so the outcome decides and not the seat.
  const over = game({ players, board: [500, 1], progress: [4, 2, 3, 2, 5], scores: [600, 300, 0, 120, 0] });
  expect(resultRows(over).map((row) => [row.userId, rowValue(row)])).toEqual([
    ['fast', '2:00'],
    ['slow', '5:00'],
    ['late', 'Not found'],
    ['gone', 'Gave up'],
  ]);
  expect(nextHider(over)).toBe('fast');
  // Nobody has found the hider, so the turn passes to the next taken seat: after seat 3 comes an
  // empty one, then 'e'. With both empty it starts again at 'a'.
  const unfound = { ...over, players: ['a', 'b', 'hider', null, 'e'], board: [500, 3], progress: [5, 5, 4, 0, 5] };
  expect(nextHider(unfound)).toBe('e');
  expect(nextHider({ ...unfound, players: ['a', 'b', 'hider', null, null] })).toBe('a');
});

it('says times, changes and ages', () => {
  // Negative time counts as zero, and part of a second is dropped: 65.9 gives "1:05".
  expect([-5, 65.9, 600].map(clock)).toEqual(['0:00', '1:05', '10:00']);
  // No trend and a trend of zero differ: null says nothing, 0 says "0 m". The minus is the
  // typographic one, not a hyphen.
  expect([null, 0, -3, 4.5].map(trendLine)).toEqual([null, '0 m', '\u22123 m', '+4.5 m']);
  // An age is mentioned from exactly 30 seconds on.
  expect([29_999, 30_000, 125_000].map((now) => ageLine(0, now))).toEqual([null, 'As of 30 s ago', 'As of 2 min ago']);
});

it('reads any answer of the server', () => {
  const nothing = stateOf(null);
  expect(nothing).toMatchObject({ status: 'active', metres: null, signal: null, hiderFixed: false, pings: null });
  // A number sent as a string is still read, while unknown words, a closest without a user and a 1
  // for a boolean fall back to the defaults. Empty pings become a count of 0 instead of null.
  expect(
    stateOf({ metres: '42', heat: 'far', signal: 'hot', closest: { metres: 3 }, hider_fixed: 1, pings: {} }),
  ).toEqual({ ...nothing, metres: 42, pings: { count: 0, lastAt: null, lastFrom: null } });
  expect(stateOf({ fixed_at: '1970-01-01T00:00:01+00:00', closest: { user_id: 'ada', metres: '7' } })).toMatchObject({
    fixedAt: 1_000,
    closest: { userId: 'ada', metres: 7 },
  });
});

/**
 * A sender whose watch and network are under the test's control. `sent` notes when something was
 * sent and with what accuracy.
 */
function aFixSender() {
  let listener: (fix: Fix) => void = () => {};
  const sent: unknown[] = [];
  const sendFixes = createFixSender({
    watch: async (_, listens) => {
      listener = listens;
      return () => {};
    },
    send: async (_, { accuracy }) => void sent.push([Date.now(), accuracy]),
  });
  // `tell` looks up the listener when called, as the real one is put in place only once sendFixes
  // has run.
  return { sendFixes, sent, tell: (fix: Fix) => listener(fix) };
}

it('sends a place every five seconds, and nothing once stopped', async () => {
  const { sendFixes, sent, tell } = aFixSender();
  const stop = await sendFixes(
    'game',
    () => {},
    () => {},
  );
  // The place at 3 seconds comes too soon and is dropped. 12,000 is capped at 5,000, and NaN is
  // sent as null.
  for (const [at, accuracy] of [
    [0, 12_000],
    [3_000, 8],
    [5_000, 8.5],
    [10_000, null],
    [15_000, Number.NaN],
  ] as const) {
    // The sender goes by the clock and not by the fix's own `at`, so the clock has to be moved.
    vi.setSystemTime(at);
    tell({ latitude: 1, longitude: 1, at, accuracy, speed: null, heading: null });
  }
  stop();
  // Long enough after the last one to be due, so that stopping alone can be what holds it back.
  vi.setSystemTime(30_000);
  tell({ latitude: 1, longitude: 1, at: 0, accuracy: 8, speed: null, heading: null });
  expect(sent).toEqual([
    [0, 5_000],
    [5_000, 8.5],
    [10_000, null],
    [15_000, null],
  ]);
});

it('knows a phone that tells only about where it is from one that still looks for its place', async () => {
  const { sendFixes, tell } = aFixSender();
  const told: boolean[] = [];
  await sendFixes(
    'game',
    (isRough) => told.push(isRough),
    () => {},
  );
  // The index times 5 seconds makes each place due. The 40 resets the count after one rough place;
  // then the third in a row is the first to give true, and the last 40 clears it at once.
  for (const [at, accuracy] of [3_000, 40, 3_000, 3_000, 3_000, 3_000, 40].entries()) {
    vi.setSystemTime(at * 5_000);
    tell({ latitude: 1, longitude: 1, at: 0, accuracy, speed: null, heading: null });
  }
  // onSent is called after the sending promise resolves, so the answers aren't there yet when the
  // loop ends.
  await vi.waitFor(() => expect(told).toEqual([false, false, false, false, true, true, false]));
});

it('counts the others within a radius, and still names the place when they can’t be read', async () => {
  const fix = { latitude: 52, longitude: 5, at: 0, accuracy: 5, speed: null, heading: null };
  const calls = {
    access: async () => ({ granted: true, mayAsk: true }),
    // No recent place is known, which makes it ask for the current one.
    lastKnown: async () => null,
    current: async () => fix,
    placeAt: async () => ({ district: null, city: 'Utrecht', subregion: null, region: null }),
    // A thousandth of a degree of latitude is about 111 metres, so 'near' lies between 100 and 150
    // and 'far' at about 890. 'me' is at distance 0 yet isn't counted.
    readExact: async () =>
      new Map([
        ['me', { lat: 52, lng: 5 }],
        ['near', { lat: 52.001, lng: 5 }],
        ['far', { lat: 52.008, lng: 5 }],
      ]),
  };
  const here = await createHereNow(calls)('room', 'me');
  expect([here?.label, here?.inside(100), here?.inside(150), here?.inside(1_000)]).toEqual(['Utrecht', 0, 1, 2]);
  // A failed read counts as nobody near and doesn't take the label with it.
  const alone = await createHereNow({ ...calls, readExact: () => Promise.reject(new Error()) })('room', 'me');
  expect([alone?.label, alone?.inside(1_000)]).toEqual(['Utrecht', 0]);
  expect(await createHereNow({ ...calls, access: async () => ({ granted: false, mayAsk: true }) })('room', 'me')).toBe(
    null,
  );
});

it('keeps a yes to one person and one game, and carries it over for a minute', () => {
  const consent = createHcConsent(Date.now);
  consent.give('first', 'ada');
  expect([consent.has('first', 'room', 'ada'), consent.has('first', 'room', 'noor')]).toEqual([true, false]);
  consent.carry('room', 'ada');
  // The carried yes goes to 'second', which then has its own and answers true again. For 'third'
  // it is used up.
  expect(['second', 'second', 'third'].map((id) => consent.has(id, 'room', 'ada'))).toEqual([true, true, false]);
  consent.carry('room', 'ada');
  // Carried at 0, it ends at exactly 60,000: the last moment itself no longer counts.
  vi.setSystemTime(60_000);
  expect(consent.has('fourth', 'room', 'ada')).toBe(false);
});

it('tells the hider of new pings alone, and a seeker of each change to warmer or burning', () => {
  const hider = createHcCues(true);
  const pinged = (count: number) => hider({ signal: null, pings: { count, lastAt: null, lastFrom: 'noor' } });
  // The first count is silent, as those pings came before. A rise from 2 to 4 gives a single cue.
  expect([2, 2, 4, 4].map(pinged)).toEqual([null, null, { kind: 'pinged', by: 'noor' }, null]);
  const seeker = createHcCues(false);
  const signals = ['burning', null, 'burning', 'same', 'burning', 'colder', 'warmer'] as const;
  // A null doesn't erase the remembered signal, so the second 'burning' is silent. 'same' does
  // replace it, without a cue of its own, so the next 'burning' is told again.
  expect(signals.map((signal) => seeker({ signal, pings: null })?.kind)).toEqual([
    'burning',
    undefined,
    undefined,
    undefined,
    'burning',
    undefined,
    'warmer',
  ]);
});
