import type { Queryable } from '../database/database';
import type { Answer, Call } from '../http';
import { sendMails } from './codes';
import { oneRow, refusal, timeIn, type Context } from './context';
import { issueMove } from './emailChange';
import { dataOf, emailOf, readBody, textOf, withinLimit, type Body } from './input';
import { checkNewPassword, hashPassword, isPasswordOf } from './passwords';
import { personById, type Person } from './people';
import { redirectOf } from './redirects';
import { endSessions, readCaller } from './sessions';
import { forgetWrongPasswords, spaceMails } from './throttles';

export async function readAccount(context: Context, call: Call): Promise<Answer> {
  return { status: 200, body: (await readCaller(context, call)).person };
}

/** Changes the password, the metadata and the address, each as far as it was sent. */
export async function changeAccount(context: Context, call: Call): Promise<Answer> {
  const { person, sessionId } = await readCaller(context, call);
  const body = await readBody(call);
  const email = textOf(body, 'email') === '' ? person.email : emailOf(body);
  const password = body.password === undefined || body.password === null ? null : textOf(body, 'password');
  const data = dataOf(body);
  if (password !== null) checkNewPassword(context, password);
  const isOldOne = password !== null && (await isPasswordOf(context.db, person.id, password));
  const hash = password === null ? null : await hashPassword(context.db, password);
  await sendMails(context, async (tx) => {
    if (hash !== null) await setPassword(context, tx, person, hash, sessionId);
    const letters = email === person.email ? [] : await askToMove(context, tx, call, person, email);
    if (Object.keys(data).length > 0) await mergeData(context, tx, person.id, data);
    // The last of the refusals: before another one it would tell, try by try, what the password is.
    if (isOldOne) throw refusal(422, 'same_password', 'New password should be different from the old password.');
    return letters;
  });
  const changed = await personById(context.db, person.id);
  if (!changed) throw refusal(403, 'user_not_found', 'User from sub claim in JWT does not exist');
  return { status: 200, body: changed };
}

/** Whoever knew the old password, or holds a code, loses the way in. */
async function setPassword(context: Context, tx: Queryable, person: Person, hash: string, sessionId: string | null) {
  // The codes first, as when one is spent: in the opposite order the two could wait for each other.
  await tx.query('delete from auth.one_time_codes where user_id = $1', [person.id]);
  const sql = 'update auth.users set encrypted_password = $2, updated_at = $3 where id = $1';
  await tx.query(sql, [person.id, hash, timeIn(context)]);
  await forgetWrongPasswords(context, tx, person.email);
  await endSessions(tx, person.id, 'others', sessionId);
}

/** A null takes its entry away. */
async function mergeData(context: Context, tx: Queryable, userId: string, data: Body): Promise<void> {
  const { old } = await oneRow<{ old: Body }>(
    tx,
    'select raw_user_meta_data as old from auth.users where id = $1 for update',
    [userId],
  );
  const merged = Object.fromEntries(Object.entries({ ...old, ...data }).filter(([, value]) => value !== null));
  await tx.query('update auth.users set raw_user_meta_data = $2, updated_at = $3 where id = $1', [
    userId,
    JSON.stringify(withinLimit(merged)),
    timeIn(context),
  ]);
}

/** Whether somebody has the new address is told once the person has shown that it is theirs. */
async function askToMove(context: Context, tx: Queryable, call: Call, person: Person, email: string) {
  await spaceMails(context, tx, person.email);
  const letters = await issueMove(context, tx, person, email, redirectOf(context, call));
  await tx.query('update auth.users set email_change = $2, updated_at = $3 where id = $1', [
    person.id,
    email,
    timeIn(context),
  ]);
  return letters;
}

export async function signOut(context: Context, call: Call): Promise<Answer> {
  const { person, sessionId } = await readCaller(context, call);
  const scope = call.query.get('scope') ?? 'global';
  if (!['global', 'local', 'others'].includes(scope)) {
    throw refusal(400, 'validation_failed', `Unsupported logout scope "${scope}"`);
  }
  await endSessions(context.db, person.id, scope, sessionId);
  return { status: 204 };
}
