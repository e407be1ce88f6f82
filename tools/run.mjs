// Runs one of the project's commands: `node tools/run.mjs local/main.ts --port 4400`. Installs the packages first when
// they are missing, or when the lock file has changed or their patches no longer fit, so until then it uses nothing but
// Node itself. What it says goes to standard error: standard output belongs to the command.
import { spawn } from 'node:child_process';
import { existsSync, lstatSync, mkdirSync, rmSync, statSync, utimes, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';
import { resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { mendPackages } from './patches.mjs';

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Velmora needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  process.exit(1);
}
process.chdir(fileURLToPath(new URL('..', import.meta.url)));
if (isOutdated()) {
  const done = await takeTurn();
  if (isOutdated()) await install();
  done();
}

function isOutdated() {
  const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
  // Packages linked from another copy of the project belong to that copy: installing would empty them there.
  if (lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink()) return false;
  if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) return true;
  try {
    mendPackages();
    return false;
  } catch {
    return true; // new patches fit what is there, changed ones may not
  }
}

async function install() {
  console.error('Installing packages (a minute the first time) …');
  const npm = spawn('npm', ['ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: ['ignore', 2, 2],
    shell: process.platform === 'win32',
  });
  const status = await new Promise((resolve) => npm.on('error', resolve).on('close', resolve));
  if (status === 0) return mendPackages(); // which npm leaves out when it may run no scripts
  console.error('The packages could not be installed; npm says why above.');
  process.exit(1);
}

/**
 * Of several commands that start at once, one installs. It renews its lock while it lives. The number of its process
 * would not tell: in a new container another one has it.
 */
async function takeTurn() {
  const lock = '.local/installing';
  mkdirSync('.local', { recursive: true });
  for (;;) {
    try {
      writeFileSync(lock, '', { flag: 'wx' });
      break;
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
    }
    const renewed = statSync(lock, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
    if (Date.now() - renewed > 15_000) rmSync(lock, { force: true });
    else await setTimeout(200);
  }
  const alive = setInterval(() => utimes(lock, new Date(), new Date(), () => {}), 1000);
  const release = () => rmSync(lock, { force: true });
  const interrupted = () => process.exit(130);
  process.once('exit', release).once('SIGINT', interrupted);
  return () => {
    clearInterval(alive);
    process.off('exit', release).off('SIGINT', interrupted);
    release();
  };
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
