import { asCaller } from './database/caller';
import type { Database } from './database/database';

const SERVICE = { role: 'service_role', claims: { role: 'service_role' } } as const;

/**
 * Does what a scheduler does for a hosted project: calls `public.sweep()` every minute, once the migrations have
 * brought it. Answers the end of it.
 */
export function startUpkeep(db: Database, log: (message: string, error: unknown) => void, everyMs = 60_000) {
  let running: Promise<void> | null = null;
  async function sweep() {
    const { rows } = await db.query(`select where to_regprocedure('public.sweep()') is not null`);
    if (rows.length > 0) await asCaller(db, SERVICE, (tx) => tx.query('select public.sweep()'));
  }
  const timer = setInterval(() => {
    running ??= sweep()
      .catch((error: unknown) => log('sweep failed', error))
      .finally(() => (running = null));
  }, everyMs);
  return async () => {
    clearInterval(timer);
    await running;
  };
}
