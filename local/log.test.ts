/*
 * Gives describeError three errors that quote what somebody sent, and checks that the quote is
 * gone while the kind of error and the place in the stack remain.
 */
import { expect, it } from 'vitest';
import { describeError } from './log';
import { signToken } from './tokens';

it('tells what failed without what people sent', () => {
  const token = signToken({ sub: 'u1' }, 'secret');
  const refused = Object.assign(new Error('invalid input syntax for type uuid: "hunter2"'), {
    code: '22P02',
    params: ['hunter2'],
  });
  const cases: [Error, string][] = [
    [refused, 'Error 22P02: invalid input syntax for type uuid: [value]'],
    [new Error(`no answer for ${token}`), 'Error: no answer for [token]'],
    [new SyntaxError(`Unexpected token 'h', "hunter2" is not valid JSON`), 'SyntaxError: Unexpected token'],
  ];
  for (const [error, start] of cases) {
    const told = describeError(error);
    // Just the beginning is compared: the stack that follows holds paths that differ from machine
    // to machine.
    expect(told.slice(0, start.length)).toBe(start);
    expect(told).toContain('log.test.ts');
    expect(told).not.toMatch(/hunter2|eyJ/);
  }
});
