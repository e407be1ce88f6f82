/*
 * Pins down the routing rules of the account journey as tables, without a router or a screen. The
 * rows run a journey, a path and a query code through decide and compare both halves of its
 * answer; the smaller tests cover how a standing becomes a home route and how events move the
 * onboarding step.
 */
import { expect, it } from 'vitest';
import { advance, decide, homeOf, journeyOf } from './journey';
import type { Journey, JourneyEvent, JourneyStep } from './JourneyContext';

const invite = null;
/**
 * One journey for each situation in the table. With satisfies each is checked as a Journey while
 * the keys stay literal, so a row that names a missing one fails to compile.
 */
const J = {
  booting: { kind: 'booting' },
  signedOut: { kind: 'signed-out', invite },
  error: { kind: 'profile-error' },
  code: { kind: 'needs-code', invite },
  profile: { kind: 'needs-profile', invite },
  intro: { kind: 'onboarding', step: 'intro', invite },
  permissions: { kind: 'onboarding', step: 'permissions', invite },
  ready: { kind: 'ready', invite },
  invited: { kind: 'ready', invite: 'ABC123' },
  invitedByPerson: { kind: 'onboarding', step: 'circle', invite: 'person:ADA4EVER' },
} satisfies Record<string, Journey>;

// A null 'to' means stay, and 'keep' is the invite to hold on to through the redirect. Traced: in
// '/j/ab-c1%3223' the escape %32 is '2', which gives 'ab-c1223'; without the dash and cut to six
// it is 'ABC122'. A longer code is cut, not refused, while a shorter one gives no invite. The
// query's code counts at '/join' but not at '/people'.
it.each<[journey: keyof typeof J, path: string, code: string | null, to: string | null, keep: string | null]>([
  ['booting', '/j/abc123', null, null, null],
  ['signedOut', '/welcome', null, null, null],
  ['signedOut', '/legal', null, null, null],
  ['signedOut', '/', null, null, null],
  ['signedOut', '/sky', null, '/welcome', null],
  ['signedOut', '/verify', null, '/welcome', null],
  // Room codes: exactly six letters and digits, whatever stands between them.
  ['signedOut', '/j/ab-c1%3223', null, '/welcome', 'ABC122'],
  ['signedOut', '/j/abc12', null, '/welcome', null],
  ['signedOut', '/j/abcd1234', null, '/welcome', 'ABCD12'],
  ['signedOut', '/j/abc123/more?x=1', null, '/welcome', 'ABC123'],
  ['signedOut', '/join', 'abc 123', '/welcome', 'ABC123'],
  ['signedOut', '/join', null, '/welcome', null],
  ['signedOut', '/people', 'abc123', '/welcome', null],
  // Personal codes: six to twelve.
  ['signedOut', '/c/abc', null, '/welcome', null],
  ['signedOut', '/c/ada4ever', null, '/welcome', 'person:ADA4EVER'],
  ['signedOut', '/c/abcdefghijklmnopqrst', null, '/welcome', 'person:ABCDEFGHIJKL'],
  // Broken escapes hold none.
  ['signedOut', '/j/abc%E0%A4%A', null, '/welcome', null],
  ['signedOut', '/c/%', null, '/welcome', null],
  ['error', '/', null, null, null],
  ['error', '/legal', null, '/', null],
  ['code', '/verify', null, null, null],
  ['code', '/register', null, '/verify', null],
  ['profile', '/register', null, null, null],
  ['profile', '/', null, null, null],
  ['profile', '/sky', null, '/register', null],
  ['profile', '/j/abc123', null, '/register', 'ABC123'],
  ['intro', '/register', null, '/intro/1', null],
  ['intro', '/j/abc123', null, null, null],
  ['permissions', '/set-password', null, '/permissions/location', null],
  ['ready', '/email', null, '/sky', null],
  ['ready', '/join', 'abc123', null, null],
  ['invited', '/welcome', null, '/join?code=ABC123', null],
  ['invitedByPerson', '/register', null, '/people?code=ADA4EVER', null],
])('%s at %s with the code %s', (journey, path, code, to, keep) => {
  // Compares the whole decision, so an invite kept where none is expected fails as well as a wrong
  // route.
  expect(decide(J[journey], path, code)).toEqual({ to, keep });
});

it('knows nobody’s home before their step has been read', () => {
  // An unread step counts as booting, so nobody is sent to '/sky' and then pulled back into
  // onboarding once the step arrives.
  expect(homeOf(journeyOf({ auth: 'ready', step: 'unread', invite }))).toBeNull();
  // Null is a step that was read and found missing, which counts as ready, unlike 'unread'.
  expect(homeOf(journeyOf({ auth: 'ready', step: null, invite }))).toBe('/sky');
  expect(homeOf(journeyOf({ auth: 'ready', step: 'done', invite }))).toBe('/sky');
});

// Steps only move forward: a late 'intro-seen' leaves 'permissions' alone, while
// 'permissions-done' may jump from 'intro' straight to 'done'. From null, only 'profile-created'
// begins the journey.
it.each<[JourneyStep | null, JourneyEvent, JourneyStep | null]>([
  [null, 'profile-created', 'intro'],
  [null, 'permissions-done', null],
  ['permissions', 'intro-seen', 'permissions'],
  ['intro', 'permissions-done', 'done'],
  ['done', 'profile-created', 'done'],
])('goes from %s by %s to %s', (step, event, next) => {
  expect(advance(step, event)).toBe(next);
});
