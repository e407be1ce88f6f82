// Runs one of the project's commands: `node tools/run.mjs local/main.ts --port 4400`. Installs the packages first when
// they are missing or the lock file has changed, so until then it uses nothing but Node itself. What it says goes to
// standard error: standard output belongs to the command.
import { spawnSync } from 'node:child_process';
import { existsSync, lstatSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';
import { resolve } from 'node:path';

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Velmora needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  process.exit(1);
}
process.chdir(fileURLToPath(new URL('..', import.meta.url)));
if (isOutdated()) {
  const done = waitForTurn();
  if (isOutdated()) install();
  done();
}

function isOutdated() {
  const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
  // Packages linked from another copy of the project belong to that copy: installing would empty them there.
  const linked = lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink();
  return !linked && changed('node_modules/.package-lock.json') < changed('package-lock.json');
}

function install() {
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

/** Of several commands that start at once, one installs. Whoever died while installing keeps nobody waiting. */
function waitForTurn() {
  const lock = '.local/installing';
  mkdirSync('.local', { recursive: true });
  for (;;) {
    try {
      writeFileSync(lock, String(process.pid), { flag: 'wx' });
      return () => rmSync(lock, { force: true });
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
      if (!isRunning(lock)) rmSync(lock, { force: true });
      else Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
    }
  }
}

function isRunning(lock) {
  try {
    return process.kill(Number(readFileSync(lock, 'utf8')), 0);
  } catch (error) {
    return error.code === 'EPERM';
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
