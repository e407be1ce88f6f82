import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { lock } from './lock';

const FOLDER = fileURLToPath(new URL('../../.local/snapshots', import.meta.url));

/** How many files of a kind stay, each of some 20 megabytes. */
const KEPT = 20;

/** Hands its bytes over at once; an ordinary blob copies them piece by piece, which takes longer than all the rest. */
class Bytes extends Blob {
  constructor(readonly held: ArrayBuffer) {
    super();
  }
  override arrayBuffer = async () => this.held;
}

/** The files of a database that took long to make. `state` names everything they depend on. */
export async function snapshot(kind: string, state: string, make: () => Promise<Blob>): Promise<Blob> {
  const name = `${kind}-${state}.tar`;
  const began = Date.now();
  for (;;) {
    const kept = await read(name);
    if (kept) return kept;
    // Many tests start at once: one of them makes it, the others wait.
    const release = await lock(join(FOLDER, name));
    if (release) return makeOnce(name, make).finally(release);
    await setTimeout(50);
    // Whatever failed for that one would fail for each of them, one after the other.
    if ((await madeAt(failureOf(name))) > began) throw new Error(await readFile(failureOf(name), 'utf8'));
  }
}

const failureOf = (name: string) => join(FOLDER, `${name}.failed`);
const madeAt = (file: string) =>
  stat(file).then(
    ({ mtimeMs }) => mtimeMs,
    () => 0,
  );

async function read(name: string): Promise<Blob | null> {
  const kept = await readFile(join(FOLDER, name)).catch(() => null);
  return kept && new Bytes(new Uint8Array(kept).buffer);
}

async function makeOnce(name: string, make: () => Promise<Blob>): Promise<Blob> {
  const made = await read(name); // between the last look and the lock
  if (made) return made;
  await mkdir(FOLDER, { recursive: true });
  try {
    const bytes = await (await make()).arrayBuffer();
    const unfinished = join(FOLDER, `${name}.new`);
    await writeFile(unfinished, new Uint8Array(bytes));
    await rename(unfinished, join(FOLDER, name));
    return new Bytes(bytes);
  } catch (error) {
    await writeFile(failureOf(name), error instanceof Error ? error.message : String(error));
    throw error;
  } finally {
    await dropOld(name.slice(0, name.indexOf('-')));
  }
}

/** Every change of the SQL makes a new one. Whoever still wants one that is gone makes it again. */
async function dropOld(kind: string): Promise<void> {
  const files = (await readdir(FOLDER)).filter((name) => name.startsWith(kind)).map((name) => join(FOLDER, name));
  const made = new Map(await Promise.all(files.map(async (file) => [file, await madeAt(file)] as const)));
  files.sort((a, b) => (made.get(b) ?? 0) - (made.get(a) ?? 0));
  for (const file of files.slice(KEPT)) await rm(file, { force: true });
}
