import type { Database } from './database';
import { openEmbedded } from './embedded';
import { openServer } from './server';

/** A Postgres server when an address is given, else the embedded Postgres: in a folder, or in memory without one. */
export function openDatabase({
  folder,
  address,
}: {
  folder: string | null;
  address: string | null;
}): Promise<Database> {
  return address === null ? openEmbedded(folder) : openServer(address);
}
