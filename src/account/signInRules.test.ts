/*
 * Pins down the rules behind the sign-in screens without drawing any: reading server answers,
 * checking input, timing codes and wording refusals. Most are plain functions fed with a table of
 * cases at their limits. The captcha token is the exception, being state shared by its module.
 */
import { expect, it, vi } from 'vitest';
import { captchaSiteKey, onCaptchaSpent, setCaptchaToken, takeCaptchaToken } from './captcha';
import { codeRefusal, passwordRefusal, sendRefusal } from './refusals';
import { guardSentence, parseGuard } from './signInGuard';
import { cleanCode, codeComplete, plausibleEmail, resendWait, setupOf, setupStep } from './signInRules';

/**
 * A finished setup; the cases below change one or two fields of it.
 */
const setup = { existing: false, email_proved: true, has_password: true, done: true };

it('takes only a whole answer for a setup, and names the step that is owed', () => {
  // One field of the wrong type spoils the whole answer, even 'true' as a string.
  for (const odd of [null, 'yes', [setup], { ...setup, done: 'true' }, { ...setup, existing: undefined }]) {
    expect(setupOf(odd)).toBeNull();
  }
  const step = (change: object) => setupStep({ ...setup, done: false, ...change });
  // `done` outweighs an unproved email. Otherwise the code is owed first, and nothing is owed once
  // both email and password are there.
  expect([setupStep({ ...setup, email_proved: false }), step({ email_proved: false }), step({})]).toEqual([
    null,
    'code',
    null,
  ]);
  expect(step({ has_password: false })).toBe('password');
});

it('tells addresses and codes from what is none', () => {
  expect([' a@b.c ', 'a@b', 'a b@c.d', 'a@@b.c', '@b.c'].map(plausibleEmail)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
  // Drops what is no digit, then cuts the twelve that remain to ten.
  expect(cleanCode(' 12-34 5x6789012')).toBe('1234567890');
  expect(['123456', '1234567890', '12345', '12345678901', '12345a', '123 456'].map(codeComplete)).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
  ]);
});

// Now is 100,000 ms. A code sent at 40,500 is 59.5 seconds old, and the half second left is
// rounded up to 1. A time ahead waits 60 seconds at most, and NaN not at all.
it.each<[sentAt: number | null, wait: number]>([
  [100_000, 60],
  [40_500, 1],
  [40_000, 0],
  [900_000, 60],
  [Number.NaN, 0],
  [null, 0],
])('after a code sent at %s another can be asked for in %s s', (sentAt, wait) => {
  expect(resendWait(sentAt, 100_000)).toBe(wait);
});

// The first two rows share a message, so there the status 429 has to decide.
it.each<[ask: typeof codeRefusal, message: string, status: number | undefined, says: string]>([
  [codeRefusal, 'Token has expired or is invalid', 403, 'wrong or has expired'],
  [codeRefusal, 'Token has expired or is invalid', 429, 'Wait a minute'],
  [codeRefusal, 'Code expired', 400, 'That code has expired'],
  [codeRefusal, 'No', 403, "isn't right"],
  [sendRefusal, 'For security purposes, you can only request this after 9 seconds.', 400, 'just sent'],
  [sendRefusal, 'Signups not allowed for otp', 422, "can't be made"],
  [sendRefusal, 'Email signups are disabled', 422, "can't be made"],
  [passwordRefusal, 'Password update requires reauthentication', 400, 'check it’s you'],
])('%o says of "%s" with status %s', (ask, message, status, says) => {
  expect(ask({ message, status })).toContain(says);
});

it('leaves what is no matter of codes or passwords to others', () => {
  // Null lets the caller go on to its own, more general sentence.
  const offline = { message: 'fetch failed', status: 0 };
  expect([codeRefusal, sendRefusal, passwordRefusal].map((ask) => ask(offline))).toEqual([null, null, null]);
});

it('names the minute in which a lock has surely ended, with the day unless it is today', () => {
  const now = new Date(2026, 0, 5, 13, 50); // a Monday
  // Gives only the clock part of the sentence, cut out between "at " and the comma.
  const until = (day: number, hour: number, minute: number, second: number) => {
    const answer = parseGuard({ result: 'locked', until: new Date(2026, 0, day, hour, minute, second).toISOString() });
    return answer && guardSentence(answer, now)?.match(/at (.*),/)?.[1];
  };
  // 59 seconds are added before the minute is read: 14:03:00 stays in 14:03, while 14:03:10
  // becomes 14:04:09.
  expect([until(5, 14, 3, 0), until(5, 14, 3, 10), until(6, 9, 15, 0)]).toEqual(['14:03', '14:04', 'Tue 09:15']);
});

it('takes what it can’t read for no answer of the guard', () => {
  // A missing count is read as 0 tries left, not as an unreadable answer.
  expect(parseGuard({ result: 'wrong' })).toEqual({ result: 'wrong', left: 0 });
  const odd = [null, 'ok', {}, { result: 'locked', until: 'soon' }, { result: 'slow_down', retry_at: 5 }];
  expect(odd.map(parseGuard)).toEqual(odd.map(() => null));
});

it('gives a captcha token out once, and asks for the next', () => {
  const spent = vi.fn<() => void>();
  const release = onCaptchaSpent(spent);
  setCaptchaToken('proof');
  expect([takeCaptchaToken(), takeCaptchaToken()]).toEqual(['proof', undefined]);
  // Two takes but one call: taking when there is no token doesn't ask for another.
  expect(spent).toHaveBeenCalledOnce();
  release();
  expect(['0x4AAAAAAA_-x', '123456789', '0x4AAA.AAAA', null].map(captchaSiteKey)).toEqual([
    '0x4AAAAAAA_-x',
    null,
    null,
    null,
  ]);
});
