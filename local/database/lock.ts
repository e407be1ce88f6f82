import { createHash } from 'node:crypto';
import { mkdirSync, realpathSync, rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Holds a folder for this process; refuses when another one holds it. Resolves to the release. */
export async function lockFolder(folder: string): Promise<() => void> {
  mkdirSync(folder, { recursive: true });
  const release = await lock(realpathSync(folder));
  if (release) return release;
  throw new Error(`The data in ${folder} is in use: another Velmora backend runs on it. Stop that one first.`);
}

/**
 * Holds whatever is called by this name; null when somebody else does. Resolves to the release. The lock is a local
 * socket, because the system itself takes it away from a process that was killed.
 */
export async function lock(subject: string): Promise<(() => void) | null> {
  const name = `velmora-${createHash('sha256').update(subject).digest('hex').slice(0, 24)}`;
  const address = { linux: `\0${name}`, win32: `\\\\.\\pipe\\${name}` }[process.platform as string];
  const file = address === undefined ? join(tmpdir(), name) : null;
  // Elsewhere the socket is a file, which stays behind, but nobody answers there any more.
  if (file && !(await answers(file))) rmSync(file, { force: true });
  const server = createServer((socket) => socket.destroy());
  try {
    await listen(server, file ?? address);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') return null;
    throw error;
  }
  server.unref();
  return () => void server.close();
}

function listen(server: Server, path: string | undefined): Promise<void> {
  return new Promise((resolve, reject) => server.once('error', reject).listen({ path }, resolve));
}

function answers(path: string): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(path, () => resolve(true)).on('error', () => resolve(false));
    socket.unref();
  });
}
