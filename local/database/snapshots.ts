import { randomUUID } from 'node:crypto';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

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
  const file = join(FOLDER, name);
  const kept = await readFile(file).catch(() => null);
  if (kept) return new Bytes(new Uint8Array(kept).buffer);
  const bytes = await (await make()).arrayBuffer();
  await mkdir(FOLDER, { recursive: true });
  const unfinished = `${file}.${randomUUID()}`;
  await writeFile(unfinished, new Uint8Array(bytes));
  await rename(unfinished, file);
  for (const other of await readdir(FOLDER)) {
    if (other === name || !other.startsWith(`${kind}-`)) continue;
    const made = (await stat(join(FOLDER, other)).catch(() => null))?.mtimeMs ?? Infinity;
    if (Date.now() - made > 3_600_000) await rm(join(FOLDER, other), { force: true }); // nobody reads it any more
  }
  return new Bytes(bytes);
}
