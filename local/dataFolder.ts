import { chmodSync, mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { lockFolder } from './database/lock';

/** Every folder of data has its keys, and they are the first thing in it. */
export const KEYS_FILE = 'keys.json';

/** Makes a folder ready for this process alone, emptied when it should start over. Resolves to the release. */
export async function openDataFolder(folder: string, fresh = false): Promise<() => void> {
  mkdirSync(folder, { recursive: true });
  const found = readdirSync(folder);
  if (found.length > 0 && !found.some((name) => name.startsWith(KEYS_FILE))) {
    throw new Error(
      `${folder} holds something other than the data of a backend. Choose a folder of its own with --data.`,
    );
  }
  chmodSync(folder, 0o700); // the database would let everybody read and write its files
  const release = await lockFolder(folder);
  if (fresh) {
    // The keys go last: without them a folder that was emptied halfway would pass for somebody else's.
    const others = readdirSync(folder).filter((name) => name !== KEYS_FILE);
    for (const name of [...others, KEYS_FILE]) rmSync(join(folder, name), { recursive: true, force: true });
  }
  return release;
}
