import type { Database } from '../database/database';

/** A push on its way to a person's phones. */
export type Push = { to: string; kind: string; data: unknown; at: string };

/** The last pushes, newest first. Before the migrations bring their table there are none. */
export async function listPushes(db: Database, to: string | null): Promise<Push[]> {
  const { rows: tables } = await db.query(`select where to_regclass('private.push_outbox') is not null`);
  if (tables.length === 0) return [];
  const { rows } = await db.query<Push>(
    `select user_id as to, kind, data, created_at as at from private.push_outbox
     where $1::text is null or user_id::text = lower($1) order by id desc limit 500`,
    [to],
  );
  return rows;
}
