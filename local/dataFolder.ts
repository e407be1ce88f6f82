import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { lockFolder } from './database/lock';

/** Every folder of data has its keys, and they are the first thing in it. */
export const KEYS_FILE = 'keys.json';

/** Makes a folder ready for this process alone, emptied when it should start over. Resolves to the release. */
export async function openDataFolder(folder: string, fresh = false): Promise<() => void> {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const release = await lockFolder(folder);
  const names = readdirSync(folder);
  if (names.length > 0 && !names.some((name) => name.startsWith(KEYS_FILE))) {
    release();
    throw new Error(
      `${folder} holds something other than the data of a backend. Choose a folder of its own with --data.`,
    );
  }
  if (fresh) for (const name of names) rmSync(join(folder, name), { recursive: true });
  return release;
}
