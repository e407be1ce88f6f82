/*
 * Holds refused passwords against the sentences that the user gets, with the real refusal helpers
 * behind them, so new wording there can fail here.
 */
import { expect, it } from 'vitest';
import { passwordProblem, resetProblem } from './problems';

it.each([
  [422, 'New password should be different from the old password.', /already this account's password/],
  [400, 'Password cannot be longer than 72 characters', /too long/],
  [422, 'Password should be at least 8 characters.', /at least 8/],
  [500, 'Database error', /didn't save/],
])('says what was wrong with a new password: %s %s', (status, message, sentence) => {
  expect(passwordProblem({ ok: false, status, message })).toMatch(sentence);
});

it('says so in a reset too, whose code is spent by then', () => {
  // The 'password' stage matters: with any other stage resetProblem would speak of the code
  // instead.
  const refused = { ok: false, stage: 'password', message: 'Password cannot be longer than 72 characters' } as const;
  expect(resetProblem(refused)).toMatch(/didn't change\. .*too long.* Get a new code/);
});
