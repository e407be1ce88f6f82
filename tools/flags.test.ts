import { afterEach, expect, it, vi } from 'vitest';
import { readFlags } from './flags';

const { argv } = process;
afterEach(() => void (process.argv = argv));

it.each([
  ['--anything', 2],
  ['word', 2],
  ['--help', 0],
])('ends a command that is given %s with status %s, before it does a thing', (given, status) => {
  for (const stream of ['log', 'error'] as const) vi.spyOn(console, stream).mockImplementation(() => {});
  vi.spyOn(process, 'exit').mockImplementation((code) => {
    throw new Error(`ended with ${code}`);
  });
  process.argv = [...argv.slice(0, 2), given];
  expect(() => readFlags('usage', ['check'])).toThrow(`ended with ${status}`);
});
