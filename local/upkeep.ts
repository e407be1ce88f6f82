import { asCaller, SERVICE } from './database/caller';
import type { Database } from './database/database';

const VACUUM_EVERY = 60;

/**
 * Does what a hosted project has others for. Every minute it sweeps part by part, as `tidy` does, once the migrations have
 * brought something to sweep with. Every hour it tidies the embedded database, which has nobody who clears away dead rows
 * and counts the living for the planner. Answers the end of it.
 */
export function startUpkeep(db: Database, log: (message: string, error: unknown) => void, everyMs = 60_000) {
  let running: Promise<void> | null = null;
  let rounds = 0;
  async function sweep() {
    const { rows } = await db.query(`select where to_regprocedure('public.sweep_parts()') is not null`);
    if (rows.length > 0) {
      const parts = await db.query<{ part: string }>('select unnest(public.sweep_parts()) as part');
      for (const { part } of parts.rows) {
        await asCaller(db, SERVICE, (tx) => tx.query('select public.sweep_part($1)', [part])).catch((error: unknown) =>
          log(`${part} failed`, error),
        );
      }
    }
    if (db.kind === 'embedded' && rounds++ % VACUUM_EVERY === 0) await db.exec('vacuum (analyze)');
  }
  const timer = setInterval(() => {
    running ??= sweep()
      .catch((error: unknown) => log('upkeep failed', error))
      .finally(() => (running = null));
  }, everyMs);
  return async () => {
    clearInterval(timer);
    await running;
  };
}
