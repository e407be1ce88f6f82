import { currentOwner } from '@/backend/data/owner';
import { counted } from '@/counted';
import { openDatabase } from '@/platform/kept/database';

/** What signing out would take of the secret chat, in words. It only counts, so it needs neither keys nor ciphers. */
export async function secretLoss(now = Date.now()): Promise<string | null> {
  const database = await openDatabase('velmora-secret.db');
  if (!(await database.get(`select 1 from sqlite_master where name = 'secret_lines_v1'`))) return null;
  const found = await database.get<{ lines: number }>(
    `select count(*) as lines from secret_lines_v1
     where owner = ? and who <> 'line' and (expires_at is null or expires_at > ?)`,
    [currentOwner(), now],
  );
  if (!found?.lines) return null;
  return `Your secret chat is on this phone alone: ${counted(found.lines, 'message')} would be lost for good.`;
}
