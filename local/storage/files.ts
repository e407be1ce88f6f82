import { mkdir, open, rm, writeFile, type FileHandle } from 'node:fs/promises';
import { join } from 'node:path';
import type { Database } from '../database/database';
import { tooLarge } from './refusals';

/**
 * The bytes of the objects, each in a file named by its version: an id made here, never a name from outside.
 * A file is announced in `storage.stray_files` before it is written; the row of its object takes it off that list.
 */
export function createFiles(db: Database, folder: string) {
  const pathOf = (version: string) => join(folder, version);

  /** Removes what no object names any more; at the start also what was arriving when the process ended. */
  async function sweep({ atStart = false } = {}) {
    if (atStart) await mkdir(folder, { recursive: true });
    const { rows } = await db.query<{ version: string }>(
      `select version from storage.stray_files where $1 or not arriving`,
      [atStart],
    );
    if (rows.length === 0) return;
    const versions = rows.map((row) => row.version);
    for (const version of versions) await rm(pathOf(version), { force: true });
    await db.query(`delete from storage.stray_files where version = any ($1)`, [versions]);
  }

  /** Runs `fill` on a new file, then `keep`, which has to name it in an object's row. Whatever fails, no file stays. */
  async function add<T>(version: string, fill: (path: string) => Promise<T>, keep: (filled: T) => Promise<void>) {
    await db.query(`insert into storage.stray_files (version, arriving) values ($1, true)`, [version]);
    try {
      await keep(await fill(pathOf(version)));
    } catch (error) {
      // When the line to a server broke, the row may be there all the same. Then the file is on the list no more.
      await db.query(`update storage.stray_files set arriving = false where version = $1`, [version]);
      await sweep();
      throw error;
    }
  }

  return {
    add,
    /** Null when the bytes are gone. */
    async open(version: string): Promise<FileHandle | null> {
      try {
        return await open(pathOf(version));
      } catch (error) {
        if ((error as NodeJS.ErrnoException).code === 'ENOENT') return null;
        throw error;
      }
    },
    sweep,
  };
}

export type Files = ReturnType<typeof createFiles>;

/** Writes the bytes as they come and tells how many there were; refuses past the limit. */
export async function fillFile(path: string, bytes: AsyncIterable<Buffer>, limit: number): Promise<number> {
  let size = 0;
  async function* counted() {
    for await (const part of bytes) {
      size += part.length;
      if (size > limit) throw tooLarge();
      yield part;
    }
  }
  const file = await open(path, 'wx');
  try {
    await writeFile(file, counted());
    await file.datasync(); // the row must not outlive its bytes
  } finally {
    await file.close();
  }
  return size;
}
