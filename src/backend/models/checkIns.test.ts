/*
 * Checks the wording of check-ins: stored answers are shown through their labels, and a failed
 * send gives its reason.
 */
import { expect, it } from 'vitest';
import { answersLine, checkInLine, flareAnswerLabel } from './checkIns';

it('words the answers', () => {
  expect(answersLine('home_safe')).toBe("I'm home · On my way · Not yet");
  expect(answersLine('thinking_of_you')).toBe('No reply needed');
  // An inherited property name must come back as itself, not as a function.
  expect(flareAnswerLabel('toString')).toBe('toString');
});

it('says why a check-in did not arrive', () => {
  const failed = { memberId: 'm1', ok: false, message: '' } as const;
  expect(checkInLine({ memberId: 'm1', ok: true }, 'Maya')).toBe('Sent.');
  expect(checkInLine({ ...failed, why: 'budget' }, 'Maya')).toMatch(/^Maya hasn't answered your last 2 check-ins/);
  // No result at all reads like an error.
  expect(checkInLine({ ...failed, why: 'error' }, 'Maya')).toBe(checkInLine(null, 'Maya'));
});
