/*
 * Runs a copy of run.mjs as a child process in a throwaway folder, beside an npm and a patches
 * module that the test writes itself. The script prints what the mended package exports, so its
 * output shows that installing and mending came first. The second half relies on the folder as the
 * first leaves it.
 */
import { spawn } from 'node:child_process';
import { copyFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, expect, it } from 'vitest';

/** Stands in for npm: it notes that it ran, takes a while, and installs a `tsx` that does nothing. */
const NPM = `#!/usr/bin/env node
  const { appendFileSync, mkdirSync, writeFileSync } = require('node:fs');
  appendFileSync('installs', 'x');
  setTimeout(() => {
    for (const part of ['cjs', 'esm']) {
      mkdirSync('node_modules/tsx/' + part + '/api', { recursive: true });
      writeFileSync('node_modules/tsx/' + part + '/api/index.js', 'exports.register = () => {}');
    }
    writeFileSync('node_modules/tsx/package.json', '{"exports":{"./*/api":"./*/api/index.js"}}');
    writeFileSync('node_modules/.package-lock.json', '');
  }, 500);`;

const project = mkdtempSync(join(tmpdir(), 'velmora-run-'));
const at = (...path: string[]) => join(project, ...path);
afterAll(() => rmSync(project, { recursive: true }));

async function command(): Promise<string> {
  // This npm is found before the real one. The rest of PATH stays, for its first line looks up
  // node there.
  const PATH = at('bin') + delimiter + process.env.PATH;
  const child = spawn(process.execPath, [at('tools/run.mjs'), 'hello.js'], {
    env: { ...process.env, PATH },
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  return text(child.stdout);
}

it('lets one of several commands install, also after one that died while it installed', async () => {
  for (const folder of ['bin', 'tools', '.local']) mkdirSync(at(folder));
  writeFileSync(at('bin/npm'), NPM, { mode: 0o755 });
  copyFileSync('tools/run.mjs', at('tools/run.mjs'));
  writeFileSync(
    at('tools/patches.mjs'),
    `import { writeFileSync } from 'node:fs';
    export const mendPackages = () => writeFileSync('node_modules/kit.js', 'module.exports = "hello"');`,
  );
  writeFileSync(at('hello.js'), `console.log(require('./node_modules/kit.js'))`); // npm itself may run no scripts
  // The installed lock file is still missing and counts as 0, so this one is newer and the
  // packages are outdated.
  writeFileSync(at('package-lock.json'), '');
  writeFileSync(at('.local/installing'), String(process.pid)); // its number is another process's now
  // Last renewed in 1970, far more than 15 s ago, so the command removes it at once instead of
  // waiting.
  utimesSync(at('.local/installing'), 0, 0);
  expect(await command()).toBe('hello\n');
  expect(readFileSync(at('installs'), 'utf8')).toBe('x');

  rmSync(at('node_modules'), { recursive: true });
  expect(await Promise.all([command(), command(), command()])).toEqual(['hello\n', 'hello\n', 'hello\n']);
  // One x from before and one for all three: whoever gets the lock later looks again and finds
  // nothing to install.
  expect(readFileSync(at('installs'), 'utf8')).toBe('xx');
});
