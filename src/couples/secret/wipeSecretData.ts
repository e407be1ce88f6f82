import { report } from '@/backend/client/report';
import { openDatabase } from '@/platform/kept/database';
import { secrets } from '@/platform/kept/secrets';
import { ENTRIES, roomsIn } from './store/entries';

/** Deletes the secret chat's messages and keys from this phone. Every start may load this, so it knows no cipher. */
export async function wipeSecretData(): Promise<void> {
  try {
    const database = await openDatabase('velmora-secret.db');
    const tables = `select name from sqlite_master where type = 'table' and name glob 'secret_*'`;
    for (const { name } of await database.all<{ name: string }>(tables)) await database.exec(`drop table ${name}`);
  } catch (error) {
    report(error, 'secret.wipe');
  }
  try {
    for (const room of roomsIn(await secrets.read(ENTRIES.rooms))) {
      await secrets.remove(ENTRIES.session(room));
      await secrets.remove(ENTRIES.peer(room));
    }
    for (const entry of [ENTRIES.rooms, ENTRIES.localKey, ENTRIES.identity]) await secrets.remove(entry);
  } catch (error) {
    report(error, 'secret.wipeKeys');
  }
}
