import { randomBytes, randomInt } from 'node:crypto';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Queryable } from '../database/database';
import type { Mail } from '../mailbox';
import { seal, timeIn, type Context } from './context';
import { type Purpose, writeMail } from './mails';

/** The names that clients and links have for a code, and what each was sent for. */
const PURPOSES = new Map<string, Purpose>([
  ['email', 'sign_in'],
  ['signup', 'sign_in'],
  ['magiclink', 'sign_in'],
  ['recovery', 'recovery'],
  ['email_change', 'email_change'],
]);

export const purposeOf = (type: string): Purpose | undefined => PURPOSES.get(type);

const WRONG_TRIES = 5;

export type Order = {
  userId: string;
  /** Where the code goes. */
  email: string;
  type: 'signup' | 'magiclink' | 'recovery' | 'email_change';
  /** Where the link leads in the end. */
  redirectTo: string;
};

export type Letter = Omit<Mail, 'at'>;

/** Longer than writing a code and its mail takes. */
const EVEN_MS = 30;

/**
 * Sends the mails that `write` gives once its transaction has committed. Takes the same time when there is none to send,
 * or the time would tell who has an account.
 */
export async function sendMails(context: Context, write: (tx: Queryable) => Promise<Letter[]>): Promise<void> {
  const evenly = sleep(EVEN_MS);
  for (const mail of await context.db.transaction(write)) await context.mailbox.deliver(mail);
  await evenly;
}

/** Makes a code that takes the place of the last one, and the mail that brings it. */
export async function issueCode(context: Context, tx: Queryable, order: Order): Promise<Letter> {
  const { codeLength, codeLifetime } = context.settings.auth;
  const purpose = PURPOSES.get(order.type) ?? 'sign_in';
  const code = String(randomInt(10 ** codeLength)).padStart(codeLength, '0');
  const token = randomBytes(32).toString('base64url');
  await tx.query(
    `insert into auth.one_time_codes (user_id, purpose, email, code_hash, link_hash, expires_at)
      values ($1, $2, $3, $4, $5, $6)
      on conflict (user_id, purpose, email) do update set code_hash = excluded.code_hash,
        link_hash = excluded.link_hash, wrong_tries = 0, expires_at = excluded.expires_at`,
    [
      order.userId,
      purpose,
      order.email,
      seal(context, `code:${order.email}:${code}`),
      seal(context, `link:${token}`),
      timeIn(context, codeLifetime),
    ],
  );
  const query = new URLSearchParams({ token, type: order.type, redirect_to: order.redirectTo });
  const link = `${context.origin()}/auth/v1/verify?${query}`;
  return writeMail({ to: order.email, purpose, code, link, lifetime: codeLifetime });
}

export type Proof = { userId: string; purpose: Purpose; email: string };

/** Uses up a code, or counts a wrong try: commit in both cases. After a few wrong tries the right code is refused too. */
export async function spendCode(context: Context, tx: Queryable, purpose: Purpose, email: string, code: string) {
  const { rows } = await tx.query<Found>(
    `update auth.one_time_codes set wrong_tries = wrong_tries + 1
      where email = $1 and purpose = $2 and wrong_tries < $3 and expires_at > $4
      returning code_hash = $5 as good, ${FOUND}`,
    [email, purpose, WRONG_TRIES, timeIn(context), seal(context, `code:${email}:${code}`)],
  );
  return spend(
    tx,
    rows.find(({ good }) => good),
  );
}

export async function spendLink(context: Context, tx: Queryable, purpose: Purpose, token: string) {
  const { rows } = await tx.query<Found>(
    `select true as good, ${FOUND} from auth.one_time_codes
      where link_hash = $1 and purpose = $2 and wrong_tries < $3 and expires_at > $4 for update`,
    [seal(context, `link:${token}`), purpose, WRONG_TRIES, timeIn(context)],
  );
  return spend(tx, rows[0]);
}

type Found = Proof & { good: boolean };
const FOUND = 'user_id as "userId", purpose, email';

async function spend(tx: Queryable, found: Found | undefined): Promise<Proof | null> {
  if (!found) return null;
  await tx.query('delete from auth.one_time_codes where user_id = $1 and purpose = $2 and email = $3', [
    found.userId,
    found.purpose,
    found.email,
  ]);
  return found;
}
