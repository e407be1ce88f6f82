/*
 * Tests signing in, signing up and changing a password, with the lock on wrong tries, against one
 * running service. Accounts, counted tries and the moved clock carry over from test to test, so
 * each test works with addresses of its own. Some people are written straight into the database by
 * addPerson; others sign up through a client and prove their address with a code from the mailbox.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startAuth, type AuthKit } from './kit';

let auth: AuthKit;
beforeAll(async () => void (auth = await startAuth()));
afterAll(() => auth.close());

const PASSWORD = 'correct horse';
/**
 * The one answer for a wrong password, an empty one and an address that nobody has.
 */
const WRONG = { status: 400, code: 'invalid_credentials', message: 'Invalid login credentials' };
const LOCKED = { status: 429, code: 'over_request_rate_limit' };

/** Someone from the sample data: nothing but what a person needs. */
async function addPerson(email: string, confirmed = true) {
  const { rows } = await auth.db.query<{ id: string }>(
    `insert into auth.users (id, email, encrypted_password, email_confirmed_at)
      values (gen_random_uuid(), $1, extensions.crypt($2, extensions.gen_salt('bf')), $3) returning id`,
    [email, PASSWORD, confirmed ? new Date().toISOString() : null],
  );
  return rows[0]?.id ?? '';
}
const signIn = (email: string, password = PASSWORD) => auth.phone().signInWithPassword({ email, password });

it('signs in with a password that SQL stored, and with no other', async () => {
  // Stored and typed with different capitals: the lookup compares in lower case, and the answer
  // shows the address that way.
  const id = await addPerson('Ada@example.com');
  await addPerson('late@example.com', false);
  const { data } = await signIn('ada@EXAMPLE.com');
  expect(data).toMatchObject({ user: { id, email: 'ada@example.com', app_metadata: { provider: 'email' } } });
  expect((await auth.phone().getClaims(data.session?.access_token)).data?.claims.amr).toMatchObject([
    { method: 'password' },
  ]);
  expect((await signIn('ada@example.com', `${PASSWORD}!`)).error).toMatchObject(WRONG);
  expect((await signIn('ada@example.com', '')).error).toMatchObject(WRONG);
  expect((await signIn('nobody@example.com')).error).toMatchObject(WRONG);
  // This differs from WRONG only because the password is right; with a wrong one the address would
  // get the same answer as any other.
  expect((await signIn('late@example.com')).error).toMatchObject({
    code: 'email_not_confirmed',
    message: 'Email not confirmed',
  });
});

it('locks an address after five wrong passwords, sent at once too, whether or not anybody has it', async () => {
  await addPerson('ben@example.com');
  for (const email of ['ben@example.com', 'nobody.at.all@example.com']) {
    // Sent together to prove that tries are counted one after another. If several could read the
    // same count, more than five would be answered with 400.
    const tries = await Promise.all(Array.from({ length: 8 }, () => signIn(email, 'a guess')));
    // Sorted, because which of the eight come first isn't fixed.
    expect(tries.map(({ error }) => error?.status).sort()).toEqual([400, 400, 400, 400, 400, 429, 429, 429]);
    // Even Ben's right password is refused here, since the lock is looked at before the password.
    expect((await signIn(email)).error).toMatchObject(LOCKED);
  }
  auth.pass(15 * 60);
  expect((await signIn('ben@example.com')).error).toBeNull();
  await signIn('another@example.com', 'a guess');
  // The one row belongs to the try just made; the ended count of nobody.at.all is gone.
  expect((await auth.db.query('select from auth.throttles')).rows).toHaveLength(1); // what has ended is not kept
});

it('lifts the lock with a new password, which ends the other sessions', async () => {
  const email = 'cleo@example.com';
  await addPerson(email);
  const other = auth.phone();
  await other.signInWithPassword({ email, password: PASSWORD });
  // Five wrong tries are enough to lock the address, so the sign-in further down works only if the
  // new password lifts the lock.
  for (let tries = 0; tries < 5; tries++) await signIn(email, 'a guess');

  const phone = auth.phone();
  await phone.resetPasswordForEmail(email, { redirectTo: 'https://velmora.example/reset' });
  // The recovery code signs this phone in, and that session is what updateUser needs below.
  const { error } = await phone.verifyOtp({ email, token: (await auth.mailTo(email)).code, type: 'recovery' });
  expect(error).toBeNull();
  expect((await phone.updateUser({ password: 'short' })).error).toMatchObject({
    status: 422,
    code: 'weak_password',
    message: 'Password should be at least 6 characters.',
    reasons: ['length'],
  });
  expect((await phone.updateUser({ password: PASSWORD })).error).toMatchObject({ status: 422, code: 'same_password' });
  // 73 one-byte characters are one byte more than bcrypt reads.
  expect((await phone.updateUser({ password: 'x'.repeat(73) })).error).toMatchObject({
    status: 400,
    code: 'validation_failed',
  });
  expect((await phone.updateUser({ password: 'battery staple' })).error).toBeNull();
  // The clock hasn't been moved, so it is the change of password that ended the lock.
  expect((await signIn(email, 'battery staple')).error).toBeNull();
  expect((await signIn(email)).error).toMatchObject(WRONG);
  // The session that made the change lives on, while the one opened before on the other phone has
  // ended.
  expect((await phone.getUser()).data.user?.email).toBe(email);
  expect((await other.getUser()).error?.name).toBe('AuthSessionMissingError');
});

it('signs up with a password that counts once its owner has entered the code', async () => {
  const email = 'dora@example.com';
  const phone = auth.phone();
  const made = await phone.signUp({ email, password: PASSWORD, options: { data: { name: 'Dora' } } });
  // Lets a minute go by so that the second mail isn't refused for following the first too closely.
  auth.pass(60);
  await phone.resend({ type: 'signup', email });
  expect(made).toMatchObject({
    data: { user: { email, user_metadata: { name: 'Dora' } }, session: null },
    error: null,
  });
  expect((await signIn(email)).error).toMatchObject({ code: 'email_not_confirmed' });
  await phone.verifyOtp({ email, token: (await auth.mailTo(email)).code, type: 'signup' });
  expect((await signIn(email)).data.user?.id).toBe(made.data.user?.id);
});

it('keeps the password of whoever signed up first, as a hosted project does', async () => {
  const email = 'emil@example.com';
  // The second sign-up meets a taken address: its password is dropped, yet the answer shows no
  // error.
  for (const password of ['the stranger knows', 'the owner knows']) {
    expect((await auth.phone().signUp({ email, password })).error).toBeNull();
    auth.pass(60);
  }
  await auth.phone().signInWithOtp({ email });
  const { code } = await auth.mailTo(email);
  expect((await auth.phone().verifyOtp({ email, token: code, type: 'email' })).error).toBeNull();
  expect((await signIn(email, 'the stranger knows')).error).toBeNull(); // a project has to see to it by itself
  expect((await signIn(email, 'the owner knows')).error).toMatchObject(WRONG);
});

it('never lets a password be guessed by changes that fail', async () => {
  const email = 'gil@example.com';
  await addPerson(email);
  const phone = auth.phone();
  await phone.signInWithPassword({ email, password: PASSWORD });
  await phone.updateUser({ email: 'gil@new.example' });
  // PASSWORD is the present password and 'a guess' is not. Both have to meet the mail limit,
  // because `same_password` for just one of them would tell the caller which is right.
  for (const password of [PASSWORD, 'a guess']) {
    const { error } = await phone.updateUser({ password, email: 'gil@newer.example' });
    expect(error?.code).toBe('over_email_send_rate_limit');
  }
});

it('lets the project object to a right password, and answers as to a wrong one', async () => {
  const id = await addPerson('fay@example.com');
  // The service calls the function as supabase_auth_admin, so that role needs the right to insert
  // into the table.
  await auth.db.exec(`
    create table public.heard (event jsonb);
    grant insert on public.heard to supabase_auth_admin;
    create function public.password_attempt(event jsonb) returns jsonb language plpgsql as $$ begin
      insert into public.heard values (event);
      return '{"decision": "reject", "message": "Not today."}';
    end $$`);
  // Four of these five are right, but each one that the function rejects counts as wrong, so the
  // next try finds the address locked.
  for (const password of [PASSWORD, 'a guess', PASSWORD, PASSWORD, PASSWORD]) {
    expect((await signIn('fay@example.com', password)).error).toMatchObject(WRONG);
  }
  expect((await signIn('fay@example.com')).error).toMatchObject(LOCKED);
  // The events are kept although the tries failed: the refusal is thrown only after the
  // transaction has committed.
  expect((await auth.db.query('select event from public.heard limit 2')).rows).toEqual([
    { event: { user_id: id, valid: true } },
    { event: { user_id: id, valid: false } },
  ]);
  // The service looks for the function at every try, so left behind it would go on rejecting
  // sign-ins on the shared host.
  await auth.db.exec('drop function public.password_attempt; drop table public.heard');
});
