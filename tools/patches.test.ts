/*
 * Tries the patching of installed packages, first on a throwaway folder with a made-up patch, then
 * by holding the real list of patches against node_modules and package.json. The second test reads
 * both by relative paths, so it has to run from the root of the project.
 */
import { existsSync, linkSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';

it('mends a package once, leaves other projects theirs, and names the one whose text has changed', async () => {
  const { mend } = await import(new URL('patches.mjs', import.meta.url).href);
  const folder = mkdtempSync(join(tmpdir(), 'velmora-patches-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const [file, shared] = [join(folder, 'kit/list.js'), join(folder, 'shared.js')];
  mkdirSync(join(folder, 'kit'));
  writeFileSync(shared, 'open(); draw();');
  // A hard link gives one file two names, so writing in place would change shared.js as well. The
  // later look at shared.js passes only if the mended text became a file of its own.
  linkSync(shared, file);
  // String.replace would turn `$&` in a replacement into the matched text; here it has to arrive
  // as it is.
  const patches = [{ file: 'kit/list.js', from: 'draw()', to: `if (row) draw('$&')` }];
  expect([mend(folder, patches), mend(folder, patches)]).toEqual([true, false]);
  expect(readFileSync(file, 'utf8')).toBe(`open(); if (row) draw('$&');`);
  expect(readFileSync(shared, 'utf8')).toBe('open(); draw();');
  writeFileSync(file, 'open(); paint();');
  expect(() => mend(folder, patches)).toThrow('kit/list.js has changed');
});

it('mends sources that the app is built from', async () => {
  const { patches } = await import(new URL('patches.mjs', import.meta.url).href);
  const { expo } = JSON.parse(readFileSync('package.json', 'utf8'));
  const files: string[] = patches.map(({ file }: { file: string }) => file);
  const names = files.flatMap((file) => /^(.+?)\/android\//.exec(file)?.[1] ?? []);
  const isBuilt = (name: string) => existsSync(join('node_modules', name, 'local-maven-repo'));
  expect(names.filter(isBuilt)).toEqual(['expo-task-manager']);
  expect(expo.autolinking.android.buildFromSource).toEqual(expect.arrayContaining(names.filter(isBuilt)));
});
