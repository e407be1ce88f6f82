import { randomUUID } from 'node:crypto';
import { asCaller, SERVICE } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { freshDatabase as fresh } from '../../local/database/fresh';

/**
 * A database with every migration and no rows. `VELMORA_TEST_DATABASE` names a Postgres server to test on in place of
 * the embedded one.
 */
export const freshDatabase = (): Promise<Database> => fresh(undefined, process.env.VELMORA_TEST_DATABASE || null);

type Ask = <Row = Record<string, unknown>>(sql: string, values?: readonly unknown[]) => Promise<Row[]>;

/**
 * Runs statements as the API does: with the caller's id in the token, and the role that goes with it. `claims` adds to
 * the token, as `session_id` and `amr`.
 */
export const as =
  (db: Database, userId: string | null, claims: Record<string, unknown> = {}): Ask =>
  async <Row>(sql: string, values: readonly unknown[] = []) => {
    const role = userId ? 'authenticated' : 'anon';
    const caller = { role, claims: { role, ...(userId && { sub: userId }), ...claims } } as const;
    const work = asCaller(db, caller, async (tx) => {
      await tx.query('select public.check_request()');
      return tx.query<Row>(sql, values);
    });
    return (await work).rows;
  };

/** Runs statements as the server functions do. */
export const asService =
  (db: Database): Ask =>
  async <Row>(sql: string, values: readonly unknown[] = []) =>
    (await asCaller(db, SERVICE, (tx) => tx.query<Row>(sql, values))).rows;

/** Somebody with an account and a profile, who asks as `as` does. */
export type Person = { id: string; name: string; email: string; ask: Ask };

/** People who share nothing yet, one for each name. */
export async function people<Names extends string[]>(db: Database, ...names: Names) {
  const made = names.map((name): Person => {
    const id = randomUUID();
    return { id, name, email: `${name.toLowerCase()}-${id.slice(0, 8)}@velmora.test`, ask: as(db, id) };
  });
  for (const { id, name, email } of made) {
    await db.query(
      `insert into auth.users (id, aud, role, email, encrypted_password, email_confirmed_at, raw_app_meta_data, created_at, updated_at)
       values ($1, 'authenticated', 'authenticated', $2, extensions.crypt('evening-light', extensions.gen_salt('bf', 4)), now(), '{"provider": "email"}', now(), now())`,
      [id, email],
    );
    await db.query('insert into public.profiles (id, display_name) values ($1, $2)', [id, name]);
  }
  return made as { [Index in keyof Names]: Person };
}

/** A room that the first person made and the others are in, and everybody's membership by their id. */
export type TestRoom = { id: string; member: Record<string, string> };

export async function room(
  db: Database,
  kind: 'friends' | 'family' | 'couple' | 'direct',
  [host, ...others]: [Pick<Person, 'id'>, ...Pick<Person, 'id'>[]],
): Promise<TestRoom> {
  const direct = kind === 'direct';
  const made = await db.query<{ id: string }>(
    `insert into public.constellations (name, kind, created_by, share_place, share_glow, share_activity, share_battery)
     values ($1, $2, $3, $4, true, true, $4) returning id`,
    [direct ? '' : 'Evening', kind, direct ? null : host.id, !direct],
  );
  const { id } = made.rows[0] as { id: string };
  for (const person of [host, ...others]) {
    await db.query('select private.enter_room($1, $2, $3, true, true, $3, $4)', [
      id,
      person.id,
      !direct,
      person === host,
    ]);
  }
  const { rows } = await db.query<{ id: string; user_id: string }>(
    'select id, user_id from public.memberships where constellation_id = $1',
    [id],
  );
  return { id, member: Object.fromEntries(rows.map((row) => [row.user_id, row.id])) };
}

/** The refusal that a statement meets: its message, or null when it passes. */
export const refusalOf = async (work: Promise<unknown>): Promise<string | null> => {
  try {
    await work;
    return null;
  } catch (error) {
    return error instanceof Error ? error.message : String(error);
  }
};
