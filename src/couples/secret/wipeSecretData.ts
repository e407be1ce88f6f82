import { report } from '@/backend/client/report';
import { openDatabase } from '@/platform/database';
import { secrets } from '@/platform/secrets';
import { ENTRIES, roomsIn } from './store/entries';

/** Deletes the secret chat's messages and keys from this phone. Every start may load this, so it knows no cipher. */
export async function wipeSecretData(): Promise<void> {
  try {
    const database = await openDatabase('velmora-secret.db');
    for (const table of ['secret_lines_v1', 'secret_rooms_v1', 'secret_done_v1'])
      await database.exec(`drop table if exists ${table}`);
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
