import { createHash } from 'node:crypto';
import { closeSync, constants, mkdirSync, openSync, realpathSync } from 'node:fs';
import { createServer } from 'node:net';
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
 * Holds whatever is called by this name; null when somebody else does. Resolves to the release. Each kind of lock is one
 * that the system itself takes away from a process that was killed.
 */
export async function lock(subject: string): Promise<(() => void) | null> {
  const name = `velmora-${createHash('sha256').update(subject).digest('hex').slice(0, 24)}`;
  if (process.platform === 'linux') return listen(`\0${name}`);
  if (process.platform === 'win32') return listen(`\\\\.\\pipe\\${name}`);
  return openAlone(join(tmpdir(), name));
}

/** A local socket without a file: only one process can listen there. */
function listen(path: string): Promise<(() => void) | null> {
  return new Promise((resolve, reject) => {
    const server = createServer((socket) => socket.destroy());
    server.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(null) : reject(error),
    );
    server.listen({ path }, () => resolve(() => void server.close()));
    server.unref();
  });
}

const EXCLUSIVE_LOCK = 0x20; // O_EXLOCK of macOS and the BSDs, which Node passes on but has no name for

/** Those systems give a socket a file, which would outlive the process, but can lock a file as they open it. */
function openAlone(file: string): (() => void) | null {
  try {
    const held = openSync(file, constants.O_RDWR | constants.O_CREAT | constants.O_NONBLOCK | EXCLUSIVE_LOCK);
    return () => closeSync(held);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EAGAIN') return null;
    throw error;
  }
}
