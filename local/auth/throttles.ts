import type { Queryable } from '../database/database';
import { oneRow, refusal, seal, timeIn, type Context } from './context';

const WRONG_PASSWORDS = 5;
const LOCK_SECONDS = 15 * 60;

/**
 * Refuses a mail that follows the last one to the address too soon. It counts also where no mail is sent because nobody
 * has the address, or the refusal would tell who has an account.
 */
export async function spaceMails(context: Context, tx: Queryable, email: string): Promise<void> {
  const key = seal(context, `mail:${email}`);
  const now = timeIn(context);
  const { rows } = await tx.query(
    `insert into auth.throttles as t (key, count, ends_at) values ($1, 1, $2)
      on conflict (key) do update set ends_at = excluded.ends_at where t.ends_at <= $3 returning key`,
    [key, timeIn(context, context.settings.auth.mailInterval), now],
  );
  if (rows.length === 0) {
    const { seconds } = await oneRow<{ seconds: number }>(
      tx,
      'select ceil(extract(epoch from ends_at - $2::timestamptz))::int as seconds from auth.throttles where key = $1',
      [key, now],
    );
    const message = `For security purposes, you can only request this after ${seconds} seconds.`;
    throw refusal(429, 'over_email_send_rate_limit', message);
  }
  await dropEnded(context, tx);
}

/** Whoever adds a row also takes away those that have ended, so the table never holds more than the last minutes. */
async function dropEnded(context: Context, tx: Queryable): Promise<void> {
  await tx.query(
    `delete from auth.throttles where key in
      (select key from auth.throttles where ends_at <= $1 for update skip locked)`,
    [timeIn(context)],
  );
}

const passwordKey = (context: Context, email: string) => seal(context, `password:${email}`);

/**
 * The wrong passwords for this address of the last minutes, or null when there were too many to try another. Nobody
 * else can try the address until the transaction ends, so guesses sent at once are counted one by one.
 */
export async function wrongPasswords(context: Context, tx: Queryable, email: string): Promise<number | null> {
  const { count } = await oneRow<{ count: number }>(
    tx,
    `insert into auth.throttles as t (key, count, ends_at) values ($1, 0, $2)
      on conflict (key) do update set count = case when t.ends_at <= $2 then 0 else t.count end returning count`,
    [passwordKey(context, email), timeIn(context)],
  );
  return count >= WRONG_PASSWORDS ? null : count;
}

export async function countWrongPassword(context: Context, tx: Queryable, email: string, before: number) {
  await tx.query(
    'update auth.throttles set count = $2, ends_at = case when $2 in (1, $3) then $4 else ends_at end where key = $1',
    [passwordKey(context, email), before + 1, WRONG_PASSWORDS, timeIn(context, LOCK_SECONDS)],
  );
  await dropEnded(context, tx);
}

export async function forgetWrongPasswords(context: Context, tx: Queryable, email: string): Promise<void> {
  await tx.query('delete from auth.throttles where key = $1', [passwordKey(context, email)]);
}
