import { createHash } from 'node:crypto';
import type { Queryable } from '../database/database';
import type { Answer, Call } from '../http';
import { issueCode, sendMails, type Order } from './codes';
import { refusal, seal, timeIn, type Context } from './context';
import { issueMove } from './emailChange';
import { dataOf, emailOf, flagOf, readBody, textOf, type Body } from './input';
import { checkNewPassword, hashPassword, NOBODYS } from './passwords';
import { createPerson, personByEmail, type Person } from './people';
import { redirectOf } from './redirects';
import { spaceMails } from './throttles';

/** Signing in, or up, by a code. Says nothing about whether the address has an account. */
export async function askForCode(context: Context, call: Call): Promise<Answer> {
  const body = await readBody(call);
  const email = emailOf(body, 'One of email or phone must be set');
  const mayCreate = flagOf(body, 'create_user', true);
  const data = dataOf(body);
  await sendMails(context, async (tx) => {
    await spaceMails(context, tx, email);
    const person = mayCreate ? await findOrCreate(context, tx, email, data, NOBODYS) : await personByEmail(tx, email);
    return person ? [await issueCode(context, tx, signInOrder(context, call, person))] : [];
  });
  return { status: 200, body: {} };
}

const signInOrder = (context: Context, call: Call, person: Person): Order => ({
  userId: person.id,
  email: person.email,
  type: person.email_confirmed_at === undefined ? 'signup' : 'magiclink',
  redirectTo: redirectOf(context, call),
});

/** As on a hosted project the first who signs up with an address sets its password, also when it isn't theirs. */
const findOrCreate = async (context: Context, tx: Queryable, email: string, data: Body, passwordHash: string) =>
  (await createPerson(context, tx, { email, data, confirmed: false, passwordHash })) ?? personByEmail(tx, email);

/** Signing up with a password, which counts from the moment when the address is proved. */
export async function signUp(context: Context, call: Call): Promise<Answer> {
  const body = await readBody(call);
  if (textOf(body, 'email') === '' && textOf(body, 'phone') === '') {
    throw refusal(422, 'anonymous_provider_disabled', 'Anonymous sign-ins are disabled');
  }
  const email = emailOf(body);
  const password = textOf(body, 'password');
  if (password === '') throw refusal(400, 'validation_failed', 'Signup requires a valid password');
  checkNewPassword(context, password);
  const data = dataOf(body);
  const hash = await hashPassword(context.db, password);
  let id = standInId(context, email);
  await sendMails(context, async (tx) => {
    await spaceMails(context, tx, email);
    const person = await findOrCreate(context, tx, email, data, hash);
    if (!person || person.email_confirmed_at !== undefined) return [];
    id = person.id;
    return [await issueCode(context, tx, signInOrder(context, call, person))];
  });
  // The same words for an address that has an account, so nothing is read from the account itself.
  const now = timeIn(context);
  const meta = { app_metadata: { provider: 'email', providers: ['email'] }, user_metadata: data };
  const times = { confirmation_sent_at: now, created_at: now, updated_at: now };
  const user = { id, aud: 'authenticated', role: 'authenticated', email, phone: '', ...meta, ...times };
  return { status: 200, body: { ...user, is_anonymous: false } };
}

/** An id for an address that is taken: the same each time, as a real one would be. */
function standInId(context: Context, email: string): string {
  const hex = createHash('sha256')
    .update(seal(context, `stand-in:${email}`))
    .digest('hex');
  const variant = '89ab'.charAt(Number(`0x${hex.charAt(16)}`) % 4); // as Postgres draws it
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(13, 16)}-${variant}${hex.slice(17, 20)}-${hex.slice(20, 32)}`;
}

export async function recover(context: Context, call: Call): Promise<Answer> {
  const email = emailOf(await readBody(call), 'Password recovery requires an email');
  await sendMails(context, async (tx) => {
    await spaceMails(context, tx, email);
    const person = await personByEmail(tx, email);
    return person ? [await issueCode(context, tx, { ...signInOrder(context, call, person), type: 'recovery' })] : [];
  });
  return { status: 200, body: {} };
}

/** Sends the code of a sign-up or of a change of address again, where one is still owed. */
export async function resend(context: Context, call: Call): Promise<Answer> {
  const body = await readBody(call);
  const type = textOf(body, 'type');
  if (type !== 'signup' && type !== 'email_change') {
    throw refusal(400, 'validation_failed', 'Missing one of these types: signup, email_change, sms, phone_change');
  }
  const email = emailOf(body, 'Type provided requires an email address');
  await sendMails(context, async (tx) => {
    await spaceMails(context, tx, email);
    const person = await personByEmail(tx, email);
    if (!person) return [];
    if (type === 'email_change') {
      return person.new_email ? issueMove(context, tx, person, person.new_email, redirectOf(context, call)) : [];
    }
    if (person.email_confirmed_at !== undefined) return [];
    return [await issueCode(context, tx, signInOrder(context, call, person))];
  });
  return { status: 200, body: {} };
}
