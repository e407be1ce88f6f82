import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { lock } from './lock';

const FOLDER = fileURLToPath(new URL('../../.local/snapshots', import.meta.url));

/** Hands its bytes over at once; an ordinary blob copies them piece by piece, which takes longer than all the rest. */
class Bytes extends Blob {
  constructor(readonly held: ArrayBuffer) {
    super();
  }
  override arrayBuffer = async () => this.held;
}

/** The files of a database that took long to make. `state` names what they depend on; older states are dropped. */
export async function snapshot(kind: string, state: string, make: () => Promise<Blob>): Promise<Blob> {
  const name = `${kind}-${state}.tar`;
  for (;;) {
    const kept = await read(name);
    if (kept) return kept;
    // Many tests start at once: one of them makes it, the others wait.
    const release = await lock(join(FOLDER, name));
    if (!release) await setTimeout(50);
    else
      return read(name)
        .then((made) => made ?? write(name, make))
        .finally(release);
  }
}

async function read(name: string): Promise<Blob | null> {
  const kept = await readFile(join(FOLDER, name)).catch(() => null);
  return kept && new Bytes(new Uint8Array(kept).buffer);
}

async function write(name: string, make: () => Promise<Blob>): Promise<Blob> {
  const bytes = await (await make()).arrayBuffer();
  await mkdir(FOLDER, { recursive: true });
  const unfinished = join(FOLDER, `${name}.new`);
  await writeFile(unfinished, new Uint8Array(bytes));
  await rename(unfinished, join(FOLDER, name));
  const [kind = ''] = name.split('-');
  for (const other of await readdir(FOLDER)) {
    if (other === name || !other.startsWith(`${kind}-`)) continue;
    const made = (await stat(join(FOLDER, other)).catch(() => null))?.mtimeMs ?? Infinity;
    if (Date.now() - made > 3_600_000) await rm(join(FOLDER, other), { force: true }); // nobody reads it any more
  }
  return new Bytes(bytes);
}
