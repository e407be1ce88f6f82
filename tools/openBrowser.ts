import { spawn } from 'node:child_process';

/** Shows an address in the browser of whoever sits at this terminal. */
export function openBrowser(address: string): void {
  const { CI, DISPLAY, WAYLAND_DISPLAY } = process.env;
  if (!process.stdout.isTTY || CI || (process.platform === 'linux' && !DISPLAY && !WAYLAND_DISPLAY)) return;
  const opener = { darwin: 'open', win32: 'explorer' }[process.platform as string] ?? 'xdg-open';
  spawn(opener, [address], { stdio: 'ignore', detached: true })
    .on('error', () => {}) // the address is on the screen anyway
    .unref();
}
