import type { Queryable } from '../database/database';
import { issueCode, type Letter } from './codes';
import { oneRow, timeIn, type Context } from './context';
import type { Person } from './people';
import { spaceMails } from './throttles';

/** Codes for the new address and the old one: who holds a phone for a minute can't walk off with the account. */
export async function issueMove(
  context: Context,
  tx: Queryable,
  person: Person,
  newEmail: string,
  redirectTo: string,
): Promise<Letter[]> {
  await spaceMails(context, tx, newEmail);
  await tx.query(`delete from auth.one_time_codes where user_id = $1 and purpose = 'email_change'`, [person.id]);
  const order = { userId: person.id, type: 'email_change', redirectTo } as const;
  return [
    await issueCode(context, tx, { ...order, email: newEmail }),
    await issueCode(context, tx, { ...order, email: person.email }),
  ];
}

/** One of the two codes was entered. `taken` when another account has the new address. */
export async function confirmMove(context: Context, tx: Queryable, userId: string): Promise<'half' | 'done' | 'taken'> {
  await tx.query('select from auth.users where id = $1 for update', [userId]); // both codes may come at once
  const { open } = await oneRow<{ open: boolean }>(
    tx,
    `select exists (select from auth.one_time_codes where user_id = $1 and purpose = 'email_change') as open`,
    [userId],
  );
  if (open) return 'half';
  const { affected } = await tx.query(
    `update auth.users set email = email_change, email_change = '', updated_at = $2
      where id = $1 and not exists (select from auth.users u where lower(u.email) = auth.users.email_change)`,
    [userId, timeIn(context)],
  );
  if (affected === 0) {
    await tx.query(`update auth.users set email_change = '' where id = $1`, [userId]);
    return 'taken';
  }
  await tx.query('delete from auth.one_time_codes where user_id = $1', [userId]); // they went to the old address
  await tx.query(
    `update auth.identities i set identity_data = i.identity_data || jsonb_build_object('email', u.email)
      from auth.users u where u.id = $1 and i.user_id = u.id and i.provider = 'email'`,
    [userId],
  );
  return 'done';
}
