import { readFile } from 'node:fs/promises';
import type { Database } from './database';

/** What a hosted project brings along: roles, `auth`, `storage`, `realtime`, `extensions`. Each file can run again. */
const FILES = ['./roles.sql', '../auth/schema.sql', '../storage/schema.sql', '../realtime/schema.sql'];

export async function preparePlatform(db: Database): Promise<void> {
  for (const file of FILES) await db.exec(await readFile(new URL(file, import.meta.url), 'utf8'));
}
