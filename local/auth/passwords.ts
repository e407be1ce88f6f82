import type { Queryable } from '../database/database';
import { oneRow, refusal, type Context } from './context';
import { isRecord } from '../isRecord';
import { countWrongPassword, forgetWrongPasswords, wrongPasswords } from './throttles';

/** Doubles the work with each step. Ten keeps the embedded database busy for about 70 ms a password. */
const COST = 10;
/** Bcrypt reads no further. */
const MOST_BYTES = 72;
/**
 * The hash of a password that nobody has seen. As on a hosted project an account that is made for a code gets one. It is
 * also compared where there is none, so that a refusal takes the same time for every address.
 */
export const NOBODYS = '$2a$10$XkIvtKPpaH0rakkL8wDMlOqHr3N0P/sjQPIur/mB62sQP7/ECSGua';

export function checkNewPassword(context: Context, password: string): void {
  const least = context.settings.auth.minPasswordLength;
  if (password.length < least) {
    const message = `Password should be at least ${least} characters.`;
    throw refusal(422, 'weak_password', message, { weak_password: { reasons: ['length'] } });
  }
  if (Buffer.byteLength(password) > MOST_BYTES) {
    throw refusal(400, 'validation_failed', `Password cannot be longer than ${MOST_BYTES} characters`);
  }
}

export async function hashPassword(db: Queryable, password: string): Promise<string> {
  const sql = `select extensions.crypt($1, extensions.gen_salt('bf', ${COST})) as hash`;
  return (await oneRow<{ hash: string }>(db, sql, [password])).hash;
}

export async function isPasswordOf(db: Queryable, userId: string, password: string): Promise<boolean> {
  const sql = `select coalesce(extensions.crypt($2, nullif(encrypted_password, '')) = encrypted_password, false) as same
    from auth.users where id = $1`;
  return (await db.query<{ same: boolean }>(sql, [userId, password])).rows[0]?.same === true;
}

/** The person whose address and password these are. Every refusal reads the same whether or not anybody has the address. */
export async function personOfPassword(context: Context, email: string, password: string): Promise<string> {
  const found = await context.db.transaction(async (tx) => {
    const before = await wrongPasswords(context, tx, email);
    if (before === null) return 'locked';
    const { id, confirmed, right } = await oneRow<{ id: string | null; confirmed: boolean; right: boolean }>(
      tx,
      `select u.id, u.email_confirmed_at is not null as confirmed,
          extensions.crypt($2, coalesce(nullif(u.encrypted_password, ''), $3)) = coalesce(u.encrypted_password, '')
            and octet_length($2) <= ${MOST_BYTES} as right
        from (select) nobody left join auth.users u on lower(u.email) = $1`,
      [email, password, NOBODYS],
    );
    if (id === null || !(await projectAllows(tx, id, right)) || !right) {
      await countWrongPassword(context, tx, email, before);
      return null;
    }
    await forgetWrongPasswords(context, tx, email);
    return { id, confirmed };
  });
  if (found === 'locked') throw refusal(429, 'over_request_rate_limit', 'Request rate limit reached');
  if (found === null) throw refusal(400, 'invalid_credentials', 'Invalid login credentials');
  if (!found.confirmed) throw refusal(400, 'email_not_confirmed', 'Email not confirmed');
  return found.id;
}

/**
 * A project may bring a function that hears of every try and can object to it, as its own lock-out does. What it says
 * then is told to nobody: it would tell a guesser that the address has an account, or that the password is right.
 */
async function projectAllows(tx: Queryable, userId: string, valid: boolean): Promise<boolean> {
  const there = `select to_regprocedure('public.password_attempt(jsonb)') is not null as there`;
  if (!(await oneRow<{ there: boolean }>(tx, there, [])).there) return true;
  await tx.query(`select set_config('role', 'supabase_auth_admin', true)`);
  const event = JSON.stringify({ user_id: userId, valid });
  const sql = 'select public.password_attempt($1::jsonb) as answer';
  const { answer } = await oneRow<{ answer: unknown }>(tx, sql, [event]);
  await tx.query(`select set_config('role', 'none', true)`);
  return !isRecord(answer) || answer.decision !== 'reject';
}
