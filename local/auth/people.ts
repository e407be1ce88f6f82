/*
 * Reads and writes accounts in auth.users and their identities in auth.identities. Every read goes
 * through one SQL expression that builds the finished answer in the database, so a new account
 * comes back in the same shape as one that was looked up. createPerson and confirmEmail run
 * several statements on the `tx` they are given, so a caller has to pass a transaction if account
 * and identity are to change together.
 */
import type { Queryable } from '../database/database';
import { timeIn, type Context } from './context';
import type { Body } from './input';

/** A user as the API answers it. Times that there are none of are left out. */
export type Person = {
  id: string;
  email: string;
  /**
   * Missing until the address is proved; callers compare it with undefined to tell the two states
   * apart.
   */
  email_confirmed_at?: string;
  /** Asked for, but not proved yet. */
  new_email?: string;
  app_metadata: Body;
  user_metadata: Body;
  identities: object[];
};

/**
 * Nulls are stripped from the first object only. The metadata is joined on afterwards, because
 * stripping goes into nested objects and would drop nulls that belong to the person's own data.
 * Somebody without identities gets an empty list instead of null.
 */
const PERSON = `
  jsonb_strip_nulls(jsonb_build_object(
    'id', u.id, 'aud', 'authenticated', 'role', 'authenticated', 'email', coalesce(lower(u.email), ''), 'phone', '',
    'email_confirmed_at', u.email_confirmed_at, 'confirmed_at', u.email_confirmed_at,
    'last_sign_in_at', u.last_sign_in_at, 'new_email', nullif(u.email_change, ''),
    'created_at', u.created_at, 'updated_at', u.updated_at, 'is_anonymous', false))
  || jsonb_build_object('app_metadata', u.raw_app_meta_data, 'user_metadata', u.raw_user_meta_data,
    'identities', (select coalesce(jsonb_agg(jsonb_build_object(
        'identity_id', i.id, 'id', i.provider_id, 'user_id', i.user_id, 'provider', i.provider,
        'identity_data', i.identity_data, 'email', i.identity_data ->> 'email',
        'last_sign_in_at', i.last_sign_in_at, 'created_at', i.created_at, 'updated_at', i.updated_at)
      order by i.created_at, i.provider), '[]') from auth.identities i where i.user_id = u.id))`;

/**
 * `condition` becomes part of the SQL, so it has to be fixed text from the code; whatever comes
 * from a request goes in as `value`.
 */
async function find(db: Queryable, condition: string, value: string): Promise<Person | null> {
  const sql = `select ${PERSON} as person from auth.users u where ${condition}`;
  return (await db.query<{ person: Person }>(sql, [value])).rows[0]?.person ?? null;
}

export const personById = (db: Queryable, id: string) => find(db, 'u.id = $1', id);
export const personByEmail = (db: Queryable, email: string) => find(db, 'lower(u.email) = $1', email);

export type Identity = { provider: 'email' | 'google'; providerId: string; data: Body };

/** A new account, or null when somebody else took the address a moment ago. */
export async function createPerson(
  context: Context,
  tx: Queryable,
  account: { email: string; data: Body; confirmed: boolean; identity?: Identity; passwordHash?: string },
): Promise<Person | null> {
  const now = timeIn(context);
  const provider = account.identity?.provider ?? 'email';
  const { rows } = await tx.query<{ id: string }>(
    `insert into auth.users
        (email, email_confirmed_at, raw_app_meta_data, raw_user_meta_data, created_at, updated_at, encrypted_password)
      values ($1, $2, $3, $4, $5, $5, $6) on conflict (lower(email)) do nothing returning id`,
    [
      account.email,
      account.confirmed ? now : null,
      JSON.stringify({ provider, providers: [provider] }),
      JSON.stringify(account.data),
      now,
      account.passwordHash ?? null,
    ],
  );
  const id = rows[0]?.id;
  // On a conflict the insert returns no row. Leaving here keeps an identity from being written for
  // an account that wasn't made, and the caller can look up the one that holds the address.
  if (id === undefined) return null;
  // An e-mail identity has no outside id, so the account's own id serves as `sub` and provider id.
  // confirmEmail later turns `email_verified` to true.
  const data = { sub: id, email: account.email, email_verified: false, phone_verified: false };
  await addIdentity(context, tx, id, account.identity ?? { provider: 'email', providerId: id, data });
  return personById(tx, id);
}

/**
 * A provider id that is already taken stays with its account, data unchanged, and the caller isn't
 * told.
 */
export async function addIdentity(context: Context, tx: Queryable, userId: string, identity: Identity) {
  await tx.query(
    `insert into auth.identities (user_id, provider, provider_id, identity_data, last_sign_in_at, created_at, updated_at)
      values ($1, $2, $3, $4, $5, $5, $5) on conflict (provider, provider_id) do nothing`,
    [userId, identity.provider, identity.providerId, JSON.stringify(identity.data), timeIn(context)],
  );
}

/**
 * Marks the address as the person's own. As on a hosted project a password stays that was set before anybody had proved
 * the address, whoever set it.
 */
export async function confirmEmail(context: Context, tx: Queryable, userId: string) {
  // The null check keeps the time of the first proof: a second call changes no row and returns
  // before it touches the identity.
  const { affected } = await tx.query(
    `update auth.users set email_confirmed_at = $2, updated_at = $2 where id = $1 and email_confirmed_at is null`,
    [userId, timeIn(context)],
  );
  if (affected === 0) return;
  // The join replaces this one key and leaves the rest of the identity's data as it is.
  await tx.query(
    `update auth.identities set identity_data = identity_data || '{"email_verified": true}'
      where user_id = $1 and provider = 'email'`,
    [userId],
  );
}
