/*
 * Walks a folder of sample files and posts each to the running storage service with the service
 * key, stopping at the first refusal.
 */
import { readdir, readFile } from 'node:fs/promises';
import { extname, join, sep } from 'node:path';

const TYPES: Record<string, string> = { '.jpg': 'image/jpeg', '.m4a': 'audio/mp4', '.txt': 'text/plain' };

/** Stores what the sample people have sent: in the folder lies one for each bucket. */
export async function storeSamples(folder: string, origin: string, serviceKey: string): Promise<void> {
  for (const entry of await readdir(folder, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue;
    const file = join(entry.parentPath, entry.name);
    // What follows the folder is bucket and name at once: `<folder>/media/a/b.jpg` becomes
    // `media/a/b.jpg`.
    const path = file.slice(folder.length + 1).replaceAll(sep, '/');
    // Without `x-upsert`, so a sample that is stored already counts as a failure.
    const answer = await fetch(`${origin}/storage/v1/object/${path}`, {
      method: 'POST',
      headers: { authorization: `Bearer ${serviceKey}`, 'content-type': TYPES[extname(path)] ?? '' },
      body: await readFile(file),
    });
    if (!answer.ok) throw new Error(`The sample ${path} was not stored: ${await answer.text()}`);
  }
}
