import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { chromiumPath } from './chromium.mts';

/** The browser that tests, pictures and measurements steer. Root may install it; others are told how. */
export function installBrowser() {
  if (chromiumPath()) return;
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) {
    console.error('This needs Chrome or Chromium. On Debian: sudo apt-get install -y chromium');
    process.exit(1);
  }
  console.error('Installing Chromium …');
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  const install = 'apt-get update -q && apt-get install -y chromium';
  const { status, stderr } = spawnSync('sh', ['-c', install], { env, encoding: 'utf8' });
  if (status !== 0) {
    console.error(`Chromium could not be installed:\n${stderr}`);
    process.exit(1);
  }
}
