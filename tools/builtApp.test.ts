import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { builtApp } from './builtApp';

/** Stands in for the real one: it copies one source, and fails in the middle when that is called broken. */
const BUNDLER = `
  const { mkdirSync, readFileSync, writeFileSync } = require('node:fs');
  const folder = process.argv[process.argv.indexOf('--outDir') + 1];
  const source = readFileSync('src/app.ts', 'utf8');
  mkdirSync(folder, { recursive: true });
  writeFileSync(folder + '/index.html', source);
  if (source === 'broken') throw new Error('no such module');`;

const home = process.cwd();
const project = mkdtempSync(join(tmpdir(), 'velmora-bundle-'));
beforeAll(() => {
  process.chdir(project);
  for (const folder of ['src', 'node_modules/vite/bin']) mkdirSync(folder, { recursive: true });
  writeFileSync('node_modules/vite/bin/vite.js', BUNDLER);
});
afterAll(() => {
  process.chdir(home);
  rmSync(project, { recursive: true });
});

it('bundles again what has changed, and never takes half a bundle for a whole one', async () => {
  async function bundle(source: string) {
    const said: string[] = [];
    writeFileSync('src/app.ts', source);
    // `builtApp` says its line just before it bundles, so an empty list means that it kept the old
    // bundle.
    const outcome = await builtApp('web', (line) => said.push(line)).catch((error: Error) => error.message);
    return { outcome, bundled: said.length > 0, holds: readFileSync('dist/web/index.html', 'utf8') };
  }
  expect(await bundle('one')).toEqual({ outcome: 'dist/web', bundled: true, holds: 'one' });
  expect(await bundle('one')).toEqual({ outcome: 'dist/web', bundled: false, holds: 'one' });
  writeFileSync('src/app.test.ts', 'no part of it');
  expect(await bundle('one')).toMatchObject({ bundled: false });
  expect(await bundle('broken')).toMatchObject({ outcome: expect.stringContaining('no such module'), holds: 'one' });
  expect(await bundle('one')).toEqual({ outcome: 'dist/web', bundled: false, holds: 'one' });
  expect(await bundle('two')).toEqual({ outcome: 'dist/web', bundled: true, holds: 'two' });
  // No `bundle-web-…` folder may remain, not even from the failed run.
  expect(readdirSync('.local').sort()).toEqual(['built-web', 'bundler']);
});
