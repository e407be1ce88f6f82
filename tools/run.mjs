// Runs one of the project's commands: `node tools/run.mjs local/main.ts --port 4400`. Installs the packages first when
// they are missing or the lock file has changed, so until then it uses nothing but Node itself. What it says goes to
// standard error: standard output belongs to the command.
import { spawnSync } from 'node:child_process';
import { existsSync, lstatSync, statSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';
import { resolve } from 'node:path';

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Velmora needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  process.exit(1);
}
process.chdir(fileURLToPath(new URL('..', import.meta.url)));
const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
// Packages linked from another copy of the project belong to that copy: installing would empty them there.
const linked = lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink();
if (!linked && changed('node_modules/.package-lock.json') < changed('package-lock.json')) {
  console.error('Installing packages (a minute the first time) …');
  const { status } = spawnSync('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: ['ignore', 2, 2],
    shell: process.platform === 'win32',
  });
  if (status !== 0) {
    console.error('The packages could not be installed; npm says why above.');
    process.exit(1);
  }
}

if (process.env.npm_lifecycle_event) {
  // When npm is told to end, it ends the shell between it and this process, which passes nothing on.
  const shell = process.ppid;
  const watch = setInterval(() => {
    if (process.ppid === shell) return;
    clearInterval(watch);
    process.kill(process.pid, 'SIGTERM');
  }, 500).unref();
}

const [command] = process.argv.splice(2, 1);
process.argv[1] = resolve(command); // as when the command is run by itself
const require = createRequire(import.meta.url);
require('tsx/cjs/api').register();
(await import('tsx/esm/api')).register();
require(resolve(command));
