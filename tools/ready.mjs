// Installs the packages when they are missing or the lock file has changed. Runs before every other command, so it
// uses nothing but Node itself, and speaks on standard error: what follows may own standard output.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

if (Number(process.versions.node.split('.')[0]) < 20) {
  console.error(`Velmora needs Node.js 20 or newer; this is ${process.versions.node}.`);
  process.exit(1);
}
process.chdir(new URL('..', import.meta.url).pathname);
const mark = 'node_modules/.installed-lock';
const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
if (!existsSync(mark) || readFileSync(mark, 'utf8') !== lock) {
  console.error('Installing packages (a minute the first time) …');
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: ['ignore', 2, 2],
  });
  if (status !== 0) {
    console.error('The packages could not be installed; npm says why above.');
    process.exit(1);
  }
  writeFileSync(mark, lock);
}
