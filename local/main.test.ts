/*
 * Runs the backend's command as a process of its own and looks at what other programs can see of
 * it: standard output, exit code and files. Where no process is needed, startBackend,
 * openDataFolder and readFlags are called directly. The tests share one temporary folder, which
 * the first leaves empty and the third makes its own folder in.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { chmodSync, mkdtempSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterAll, expect, it, onTestFinished } from 'vitest';
import { startBackend } from './backend';
import { openDataFolder } from './dataFolder';
import { readFlags } from './flags';
import { listen } from './server';

const folder = mkdtempSync(join(tmpdir(), 'velmora-main-'));
afterAll(() => rmSync(folder, { recursive: true }));
const main = fileURLToPath(new URL('./main.ts', import.meta.url));
/**
 * Kills the child when the test is over, also after a failed expectation, so that no backend
 * outlives the run. Call it inside a test, since onTestFinished needs one.
 */
function run(...flags: string[]) {
  const child = spawn(process.execPath, ['--import', 'tsx', main, ...flags]);
  onTestFinished(() => void child.kill('SIGKILL'));
  return child;
}

it('prints one line when it is ready, ends when told to, and keeps what it knew', async () => {
  // Opened to everybody on purpose, so that the mode check below proves that the backend closed it
  // again.
  chmodSync(folder, 0o755);
  const child = run('--port', '0', '--data', folder);
  let printed = '';
  let complaints = '';
  child.stderr.on('data', (part) => (complaints += part));
  await new Promise<void>((resolve, reject) => {
    child.stdout.on('data', (part) => {
      printed += part;
      if (printed.includes('\n')) resolve();
    });
    // Without this, an exit before the first line would leave the test hanging until its timeout.
    // Once the promise is resolved, the reject of a later exit does nothing.
    child.once('exit', () => reject(new Error(complaints)));
  });
  const { url, anonKey, serviceKey } = JSON.parse(printed) as Record<string, string>;
  const sent = await fetch(`${url}/auth/v1/otp`, {
    method: 'POST',
    headers: { apikey: anonKey ?? '' },
    body: JSON.stringify({ email: 'new@example.com', create_user: true }),
  });
  expect([sent.status, await sent.json()]).toEqual([200, {}]);
  await expect(startBackend({ data: folder })).rejects.toThrow('in use');
  child.kill('SIGTERM');
  expect(await once(child, 'exit')).toEqual([0, null]);
  expect(printed.trim().split('\n')).toHaveLength(1);

  // The mask keeps the bits of group and others: 0o755 would leave 0o055, 0o700 leaves 0. The
  // empty name is the folder itself.
  for (const secret of ['', 'keys.json', 'mails.jsonl']) expect(statSync(join(folder, secret)).mode & 0o077).toBe(0);
  const again = await startBackend({ data: folder });
  expect([again.anonKey, again.serviceKey]).toEqual([anonKey, serviceKey]);
  expect(await again.mailbox.list('new@example.com')).toMatchObject([{ code: expect.stringMatching(/^\d{6}$/) }]);
  await again.close();

  const release = await openDataFolder(folder, true);
  expect(readdirSync(folder)).toEqual([]);
  release();
}, 60_000);

it('goes on when nobody reads what it prints, and still ends when told to', async () => {
  // Opened and closed again just to learn a free port, because the address can't be read from a
  // child whose output is cut off.
  const server = await listen(0, '127.0.0.1');
  await server.close();
  const child = run('--port', new URL(server.url).port, '--memory');
  child.stdout.destroy();
  child.stderr.destroy();
  const ask = () => fetch(`${server.url}/local`, { signal: AbortSignal.timeout(5_000) }).then(({ status }) => status);
  await expect.poll(() => ask().catch(() => 0), { timeout: 50_000 }).toBe(200);
  child.kill('SIGTERM');
  expect(await once(child, 'exit')).toEqual([0, null]);
});

it('keeps out of folders that hold something else', async () => {
  const other = mkdtempSync(join(folder, 'other-'));
  writeFileSync(join(other, 'diary.txt'), 'dear diary');
  await expect(startBackend({ data: other, fresh: true })).rejects.toThrow(
    'something other than the data of a backend',
  );
  expect(statSync(join(other, 'diary.txt')).size).toBe(10);
});

it.each([
  [['--port', '99999'], '--port 99999 is no port'],
  [['--prot', '1'], "Unknown option '--prot'"],
  [['--memory', '--data', 'x'], '--memory keeps nothing'],
  [['--database', 'mysql://x'], 'begins with postgres://'],
  [['--database', 'postgres://x/y', '--fresh'], '--fresh does not empty a database on a server'],
])('tells what is wrong with %j', (flags, message) => {
  expect(() => readFlags(flags)).toThrow(message);
});
