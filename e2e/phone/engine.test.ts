/*
 * Holds the built app against the phone's engine: the Hermes compiler must read it without
 * complaint, and the realm's engine version must match the compiler's.
 */
import { spawnSync } from 'node:child_process';
import { expect, it } from 'vitest';
import { version } from '../../node_modules/hermes-compiler/package.json';
import { engineVersion } from './fake/realm';

const COMPILERS: Partial<Record<NodeJS.Platform, string>> = { darwin: 'osx-bin', win32: 'win64-bin' };

it('is written in the language that the phone’s engine reads', async () => {
  const compiler = `node_modules/hermes-compiler/hermesc/${COMPILERS[process.platform] ?? 'linux64-bin'}/hermesc`;
  const reading = spawnSync(compiler, ['-dump-sema', '-w', 'dist/android/app.js'], {
    stdio: ['ignore', 'ignore', 'pipe'],
    encoding: 'utf8',
  });
  // Comes before the status, so that a failure shows the compiler's own message.
  expect(reading.stderr).toBe('');
  expect(reading.status).toBe(0);
});

it('knows what this version of the engine has', () => {
  expect(engineVersion, 'README.md tells how to make fake/hermes.txt anew').toBe(version);
});
