/*
 * Turns a proof of identity into a session, one way for each `grant_type`. `grantTokens` picks the
 * way, reads the body and wraps the result; each way checks its input and ends in `startSession`
 * or `refreshSession`. Google sign-in first looks for an identity with that Google account, and
 * only when there is none does `joinGoogle` create a person or join the account to an existing
 * one. Those steps and the new session share one transaction, so a failure leaves none of them
 * behind.
 */
import type { Queryable } from '../database/database';
import type { Answer, Call } from '../http';
import { refusal, timeIn, type Context } from './context';
import type { GoogleAccount } from './google';
import { emailOf, readBody, textOf, type Body } from './input';
import { personOfPassword } from './passwords';
import { addIdentity, confirmEmail, createPerson, personByEmail } from './people';
import { refreshSession, startSession, type SessionAnswer } from './sessions';

type ReadGoogle = (token: string, nonce: string) => Promise<GoogleAccount>;

/** Hands out tokens for whatever the caller can show: a password, an older token, or Google's word. */
export async function grantTokens(context: Context, readGoogle: ReadGoogle, call: Call): Promise<Answer> {
  const grants: Record<string, (body: Body) => Promise<SessionAnswer>> = {
    password: (body) => byPassword(context, body),
    refresh_token: (body) => byRefreshToken(context, body),
    id_token: (body) => byIdentityToken(context, readGoogle, body),
  };
  const type = call.query.get('grant_type') ?? '';
  // `type` comes from the query, so only the record's own keys may count: `toString` would
  // otherwise find the method that objects inherit.
  const grant = Object.hasOwn(grants, type) ? grants[type] : undefined;
  if (!grant) throw refusal(400, 'validation_failed', 'unsupported_grant_type');
  // The body is read only once the grant is known. `no-store` keeps the tokens in the answer out
  // of caches.
  return { status: 200, headers: { 'Cache-Control': 'no-store' }, body: await grant(await readBody(call)) };
}

async function byPassword(context: Context, body: Body): Promise<SessionAnswer> {
  const email = emailOf(body, 'missing email or phone');
  const id = await personOfPassword(context, email, textOf(body, 'password'));
  // The password has been checked by now. The transaction keeps the new session's row and the
  // person's `last_sign_in_at` together.
  return context.db.transaction((tx) => startSession(context, tx, id, 'password'));
}

/**
 * Opens no transaction itself, because `refreshSession` runs its own.
 */
async function byRefreshToken(context: Context, body: Body): Promise<SessionAnswer> {
  const token = textOf(body, 'refresh_token');
  if (token === '') throw refusal(400, 'validation_failed', 'refresh_token required');
  return refreshSession(context, token);
}

async function byIdentityToken(context: Context, readGoogle: ReadGoogle, body: Body): Promise<SessionAnswer> {
  const token = textOf(body, 'id_token');
  const provider = textOf(body, 'provider');
  if (token === '') throw refusal(400, 'validation_failed', 'id_token required');
  if (provider !== 'google') throw refusal(400, 'validation_failed', `Custom OIDC provider "${provider}" not allowed`);
  // Without client ids the request is refused before the token is looked at, whatever it holds.
  if (context.settings.auth.googleClientIds.length === 0) {
    throw refusal(400, 'provider_disabled', 'Provider (issuer "https://accounts.google.com") is not enabled');
  }
  // Done before the transaction starts, so none is held open while the token is checked.
  const account = await readGoogle(token, textOf(body, 'nonce'));
  return context.db.transaction(async (tx) => {
    // Looks for Google's account id and not for the e-mail address, so somebody whose address at
    // Google has changed still reaches the same person. The update also stores the newest data and
    // returns no row when the identity is new.
    const { rows } = await tx.query<{ id: string }>(
      `update auth.identities set last_sign_in_at = $3, updated_at = $3, identity_data = $2
        where provider = 'google' and provider_id = $1 returning user_id as id`,
      [account.id, JSON.stringify(account.data), timeIn(context)],
    );
    const id = rows[0]?.id ?? (await joinGoogle(context, tx, account));
    return startSession(context, tx, id, 'oauth');
  });
}

/** The first time with this Google account: joins it to whoever has the address, because Google has proved it. */
async function joinGoogle(context: Context, tx: Queryable, { id, email, data }: GoogleAccount): Promise<string> {
  const identity = { provider: 'google', providerId: id, data } as const;
  const made = await createPerson(context, tx, { email, data, confirmed: true, identity });
  // No person made means that the address already belongs to somebody, who is looked up next.
  if (made) return made.id;
  const owner = await personByEmail(tx, email);
  // A plain error and not a refusal: it undoes the transaction, gets logged and reaches the client
  // as a general 500.
  if (!owner) throw new Error('an account vanished while Google was joined to it');
  await addIdentity(context, tx, owner.id, identity);
  // Adds `google` to the list once: `["email"]` becomes `["email","google"]`, a missing list
  // counts as empty, and the condition skips people who have it already.
  await tx.query(
    `update auth.users set raw_app_meta_data = raw_app_meta_data ||
        jsonb_build_object('providers', coalesce(raw_app_meta_data -> 'providers', '[]') || '["google"]')
      where id = $1 and not coalesce(raw_app_meta_data -> 'providers', '[]') ? 'google'`,
    [owner.id],
  );
  // Nobody had proved this address, so the password may come from somebody who merely typed it in.
  // It is removed, or it would go on opening an account that now belongs to the person Google
  // vouches for.
  if (owner.email_confirmed_at === undefined) {
    await tx.query('update auth.users set encrypted_password = null where id = $1', [owner.id]);
  }
  await confirmEmail(context, tx, owner.id);
  return owner.id;
}
