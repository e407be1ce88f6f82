/*
 * Checks the pure rules behind the watch screens: how a phone divides its sending between viewers,
 * the sentences that name people, the banner, the notification limit and the controls of a shared
 * screen. The time-dependent rules take the current time as an argument, so the cases sit exactly
 * on a limit and one millisecond beside it, without fake timers. Lists go through `map`, so one
 * expectation covers a row of inputs in order.
 */
import { expect, it } from 'vitest';
import { type BannerAction, nextBanner, shouldTell } from './banner';
import { legsToAdd, meshBitrate, meshHostLine, meshOverLine, meshWho } from './mesh';
import { type ScreenClock, shareControls, sharePress } from './shareControls';
import { circleHereLine, inVoiceLabel } from './words';

// Nobody and a single viewer get no limit (null). For three and four the expected figures are
// 4,000,000 shared evenly and rounded down, while two get 1,500,000 each, less than half of that.
it('shares the line of one phone between four viewers at most', () => {
  expect([0, 1, 2, 3, 4].map(meshBitrate)).toEqual([null, null, 1_500_000, 1_333_333, 1_000_000]);
  const people = ['a', 'b', 'c', 'c', 'd', 'e'].map((userId) => ({ userId, name: userId.toUpperCase() }));
  // Legs to `a` and `x` exist already. `x` is no longer among the people but still takes one of
  // the four places, so two are free: `b` and `c` get them, the second `c` counts once, and `d`
  // and `e` are left over.
  const { add, over } = legsToAdd(
    new Map([
      ['a', {}],
      ['x', {}],
    ]),
    people,
  );
  expect([add.map(({ userId }) => userId), over.map(({ userId }) => userId)]).toEqual([
    ['b', 'c'],
    ['d', 'e'],
  ]);
  expect(meshOverLine(['Dora', 'Eve'])).toBe(
    "This phone can send to 4 people at once, so Dora and Eve can't be reached on this connection.",
  );
  expect(meshOverLine([])).toBeNull();
});

// An empty name reads as "Someone", and a long list becomes the first name and a count of the
// rest: five people give "A and 4 others".
it('names viewers as a sentence does', () => {
  expect([[], [''], ['A', 'B'], ['A', 'B', 'C', 'D', 'E']].map(meshWho)).toEqual([
    'nobody',
    'Someone',
    'A and B',
    'A and 4 others',
  ]);
  expect(meshHostLine(['A'], 'player', 'live', false)).toMatch(/^A sees your player/);
  expect(meshHostLine(['A', 'B'], 'screen', 'live', true)).toMatch(
    /^A and B see your screen in Watch and hear your phone/,
  );
});

/**
 * 65 seconds has to come out as 1:05 in the lines below.
 */
const off = { title: 'Up', at: 65 };
it.each([
  [[], 'Nobody else is here right now'],
  [[null, null, null], 'A and 2 others are here too'],
  [[null, off], 'A is here too. B is watching Up on their own, at 1:05'],
  [[off, off], 'A is watching Up on their own, at 1:05. B is watching on their own'],
  [[off, null, off, off], 'B is here too. A is watching Up on their own, at 1:05. 2 more are watching on their own'],
])('tells who is here: %j', (alone, line) => {
  // People are named A to D by their position in the list; null stands for someone who isn't
  // watching on their own.
  expect(circleHereLine(alone.map((film, n) => ({ name: 'ABCD'.charAt(n), alone: film })))).toBe(line);
});

it('invites into voice', () => {
  expect([[], ['Ada'], ['Ada', 'Ben']].map(inVoiceLabel)).toEqual([null, 'Ada is in voice, join', '2 in voice, join']);
});

const load: BannerAction = { kind: 'load', roomId: 'us', name: 'Ada', title: null, key: 'yt:1' };
/**
 * With `now` at 1,000 the banner is expected to last until 16,000, so it stays for 15 seconds.
 */
const context = { now: 1_000, watchOpen: null, dark: false, dismissed: new Set<string>() };

it('shows for a while what the partner has started, unless the user doesn’t want to know', () => {
  const banner = nextBanner(null, load, context);
  expect(banner).toMatchObject({ title: 'a video', until: 16_000 });
  // Each of the three reasons is enough by itself to keep the banner away.
  for (const more of [{ watchOpen: 'us' }, { dark: true }, { dismissed: new Set(['yt:1']) }]) {
    expect(nextBanner(null, load, { ...context, ...more })).toBeNull();
  }
  // `toBe` compares identity: a tick that changes nothing has to hand back the same object. The
  // banner is gone at `until` itself, not one millisecond later.
  expect(nextBanner(banner, { kind: 'tick' }, { ...context, now: 15_999 })).toBe(banner);
  expect(nextBanner(banner, { kind: 'tick' }, { ...context, now: 16_000 })).toBeNull();
  // A pause in another room leaves the banner alone; one in its own room takes it down.
  expect(nextBanner(banner, { kind: 'pause', roomId: 'others' }, context)).toBe(banner);
  expect(nextBanner(banner, { kind: 'pause', roomId: 'us' }, context)).toBeNull();
});

it('wakes the others’ phones once in ten minutes at most', () => {
  // The last notice went out at 0, so 600,000 is exactly ten minutes later and already allowed,
  // while 599,999 is not.
  const last = { key: 'yt:2', at: 0, sent: 1 };
  const tells = (more: object) => shouldTell({ together: true, partnerHere: false, last, now: 600_000, ...more });
  expect([tells({}), tells({ now: 599_999 }), tells({ partnerHere: true }), tells({ together: false })]).toEqual([
    true,
    false,
    false,
    false,
  ]);
});

it('controls the player of a shared screen while that is in front', () => {
  // Last heard at 0: a silence of exactly 7,000 ms still counts as ready, 7,001 is quiet.
  const clock: ScreenClock = { at: 4, playing: true, d: 20, v: 1, item: true, front: true, heardMs: 0 };
  const state = (more: object, nowMs = 7_000) =>
    shareControls({ watchingScreen: true, clock: { ...clock, ...more }, nowMs });
  expect([state({}), state({ front: false }), state({ item: false }), state({}, 7_001)]).toEqual([
    'ready',
    'away',
    'nothing-on',
    'quiet',
  ]);
  // One second after it was heard, a player at 4 stands at 5. Back would give -5 and stops at 0;
  // forward after a minute would pass the end and stops at the duration, 20.
  expect(sharePress(clock, 'toggle', 1_000)).toEqual({ kind: 'pause', at: 5, playing: false });
  expect(sharePress(clock, 'back', 1_000)).toEqual({ kind: 'seek', at: 0, playing: true });
  expect(sharePress(clock, 'forward', 60_000)).toEqual({ kind: 'seek', at: 20, playing: true });
});
