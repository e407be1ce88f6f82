/*
 * Pins down how errors are sorted by message, code and status, and which sentence or report
 * follows from that. The tables hold plain objects, strings and library errors alike, since any
 * thrown value may arrive. Several rows fit more than one pattern, so they also fix the order of
 * the checks in `errorKind` and `authSentence`.
 */
import { FunctionsFetchError, FunctionsHttpError } from '@supabase/supabase-js';
import { expect, it } from 'vitest';
import { BackendError } from './ask';
import { authSentence, errorKind, humanError, isFault } from './humanError';

it.each([
  [new TypeError('Failed to fetch'), 'offline'],
  [new Error('fetch failed: Unable to resolve host "velmora.example"'), 'offline'],
  [new BackendError('Error: Fetch request has been canceled', '', 0), 'offline'],
  [new FunctionsFetchError(new Error('signal timed out')), 'offline'],
  [new FunctionsHttpError(new Response('{}', { status: 429 })), 'rate-limited'],
  [new Error('captcha: the request timed out'), 'offline'],
  [{ status: 429 }, 'rate-limited'],
  [new Error('For security purposes, you can only request this after 30 seconds.'), 'rate-limited'],
  [new Error('Captcha verification failed'), 'captcha'],
  [Object.assign(new Error(''), { status: 401 }), 'session'],
  ['Not signed in.', 'session'],
  [{ message: 'dark_writes_nothing', code: '42501' }, 'dark'],
  [{ message: 'DARK_WRITES_NOTHING', code: 'P0001' }, 'other'],
  [{ message: 'refused', code: '42501' }, 'not-allowed'],
  [{ message: 'refused', status: 403 }, 'not-allowed'],
  [{ message: null, status: undefined }, 'other'],
  [null, 'other'],
])('%o is %s', (error, kind) => {
  // The captcha that timed out is "offline" because lateness is tested before the word captcha.
  // The error with a `Response` has its status in `context`, where 429 is found. The upper-case
  // dark message stays "other", as that check minds the case.
  expect(errorKind(error)).toBe(kind);
});

it.each([
  ['a page that is left', new TypeError('Failed to fetch'), false],
  ['a phone without network', new BackendError('TypeError: Network request failed', '', 0), false],
  ['somebody who has just signed out', new BackendError('permission denied for table beacons', '42501', 401), false],
  ['a right that is missing', new BackendError('permission denied for table beacons', '42501', 403), true],
  ['a slow query', new BackendError('canceling statement due to statement timeout', '57014', 500), true],
  ['a slip', new TypeError('x is undefined'), true],
])('%s: is that a fault?', (_, error, answer) => {
  // The same refusal is no fault with 401, which is read as a lost session, but is one with 403.
  // The slow query counts as "offline" for its "timeout", yet it is a fault: it came with status
  // 500, and `isFault` looks for a missing network and not for lateness.
  expect(isFault(error)).toBe(answer);
});

it('says what the kind says, and otherwise what the screen does', () => {
  expect(humanError(new Error('Network request failed'), 'Not sent.')).toMatch(/^You're offline\./);
  // This message fits no kind, so the caller's own sentence is shown.
  expect(humanError(new Error('duplicate key'), 'Not sent.')).toBe('Not sent.');
});

it.each([
  ['Password is weak and should be at least 8 characters.', 'Your password needs at least 8 characters.'],
  ['Password is known to be weak', 'That password is too easy to guess. Choose a different one.'],
  ['Email not confirmed', 'Confirm your email first. Open the link we sent you, then sign in.'],
  ['Email address "ada" is invalid', "That email address doesn't look right. Check it and try again."],
  ['Signups not allowed for this instance', "New accounts can't be made right now."],
  ['Email signups are disabled', "New accounts can't be made right now."],
  ['Invalid login credentials', null],
])('%s', (message, sentence) => {
  // The first row speaks of a weak password too, but the length is looked for first, so people
  // read the number they need. Null leaves the wording to the caller, as for wrong credentials.
  expect(authSentence(new Error(message))).toBe(sentence);
});
