import { execFile, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { chromiumPath, windowlessPath } from './chromium.mts';

const mayInstall = () => process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };

/** The browser that tests, pictures and measurements steer. Root may install it; others are told how. */
export function installBrowser() {
  if (chromiumPath()) return;
  if (!mayInstall()) {
    console.error('This needs Chrome or Chromium. On Debian: sudo apt-get install -y chromium');
    process.exit(1);
  }
  console.error('Installing Chromium …');
  const install = 'apt-get update -q && apt-get install -y chromium';
  const { status, stderr } = spawnSync('sh', ['-c', install], { env, encoding: 'utf8' });
  if (status !== 0) {
    console.error(`Chromium could not be installed:\n${stderr}`);
    process.exit(1);
  }
}

/** The same without windows, where root may install it. Journeys take the other one when it doesn't come in time. */
export async function installWindowless(): Promise<void> {
  if (windowlessPath() || !mayInstall()) return;
  const get = 'timeout 60 apt-get';
  const install = 'install -y chromium-headless-shell';
  const steps = [`${get} update -q`, `${get} ${install} --download-only`, `apt-get ${install} --no-download`];
  await new Promise((resolve) => execFile('sh', ['-c', steps.join(' && ')], { env }, resolve));
}
