/*
 * Follows sessions from sign-in to their end, through the Supabase client and, where the raw
 * answer matters, through plain requests. The two accounts are written once and shared by the
 * tests, so each test signs in anew to get a session of its own. Some tests move the service's
 * clock with `auth.pass` and must move it back, because the kit is shared as well.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startAuth, type AuthKit } from './kit';

let auth: AuthKit;
beforeAll(async () => {
  auth = await startAuth();
  // The accounts go straight into the table with a confirmed address, so no mail is needed before
  // a password works. Cost 4 is the lowest that bcrypt takes and keeps the hashing quick.
  await auth.db.exec(`insert into auth.users (email, encrypted_password, email_confirmed_at)
    select name || '@example.com', extensions.crypt('password', extensions.gen_salt('bf', 4)), now()
    from unnest(array['ada', 'ben']) name`);
});
afterAll(() => auth.close());

async function signIn(name: 'ada' | 'ben') {
  const phone = auth.phone();
  const { data, error } = await phone.signInWithPassword({ email: `${name}@example.com`, password: 'password' });
  if (error) throw error;
  return { phone, session: data.session };
}
const refresh = (token: string) => auth.phone().refreshSession({ refresh_token: token });
/**
 * The client turns the word `session_not_found` into this error class, so the tests compare the
 * name here and not a code.
 */
const GONE = { name: 'AuthSessionMissingError' };

it('gives new tokens for the newest one, and the same again to a phone that missed the answer', async () => {
  const { session } = await signIn('ada');
  // Both calls bring turn 0. The row lock in `refreshSession` lets one go first and raise
  // `refreshes` to 1; the other then finds 0 < 1 - 1 false and also gets the token of turn 1.
  const both = await Promise.all([refresh(session.refresh_token), refresh(session.refresh_token)]);
  const [next, same] = both.map(({ data }) => data.session?.refresh_token ?? '');
  expect(same).toBe(next);
  expect(next).not.toBe(session.refresh_token);
  const claims = (await auth.phone().getClaims(both[0]?.data.session?.access_token)).data?.claims;
  // `amr` comes from the session's row, so a refreshed token still names the password as the
  // proof.
  expect(claims).toMatchObject({ sub: session.user.id, amr: [{ method: 'password' }] });
  expect((await refresh(next ?? '')).error).toBeNull();
});

it('ends a session when a token comes back that is older than the last exchange, and not before', async () => {
  const { phone, session } = await signIn('ada');
  // The session now stands at turn 1, and the answer counts as never heard.
  const lost = await refresh(session.refresh_token);
  auth.pass(30 * 24 * 3600);
  // Turn 0 is just one behind, so even after 30 days it yields turn 1 again.
  const again = await refresh(session.refresh_token);
  auth.pass(-30 * 24 * 3600);
  expect(again.data.session?.refresh_token).toBe(lost.data.session?.refresh_token);

  // This exchange makes it turn 2. Turn 0 is now older than the one before the newest (0 < 2 - 1),
  // so the next call deletes the session.
  const newest = await refresh(again.data.session?.refresh_token ?? '');
  expect((await refresh(session.refresh_token)).error).toMatchObject({
    status: 400,
    code: 'refresh_token_already_used',
    message: 'Invalid Refresh Token: Already Used',
  });
  expect((await phone.getUser()).error).toMatchObject(GONE);
  // Even the newest token fails now, because the row it names is gone.
  expect((await refresh(newest.data.session?.refresh_token ?? '')).error).toMatchObject(GONE);
  // The seal is checked before the database is asked, so a made-up token is reported as not found
  // and ends nothing.
  expect((await refresh('made.0.up')).error).toMatchObject({ status: 400, code: 'refresh_token_not_found' });
});

it('ends a session whose row was deleted, and one that has run out', async () => {
  const { phone, session } = await signIn('ada');
  const id = (await phone.getClaims()).data?.claims.session_id;
  // An end that equals the present moment already counts as over, since the check is `not_after <=
  // now`. The refusal leaves the row in place, which is why the test deletes it afterwards.
  await auth.db.query('update auth.sessions set not_after = now() where id = $1', [id]);
  expect((await refresh(session.refresh_token)).error).toMatchObject({ status: 400, code: 'session_expired' });
  await auth.db.query('delete from auth.sessions where id = $1', [id]);
  // The access token still has a good signature and time left; it is refused because `readCaller`
  // looks for the session's row. A plain request shows the error word that the client would hide.
  const answer = await auth.send('GET', 'user', undefined, session.access_token);
  expect([answer.status, await answer.json()]).toMatchObject([403, { error_code: 'session_not_found' }]);
  expect((await refresh(session.refresh_token)).error).toMatchObject(GONE);
});

it('signs out this phone, the others or all, and nobody else', async () => {
  const ben = await signIn('ben');
  const [first, second, third] = [await signIn('ada'), await signIn('ada'), await signIn('ada')];
  // Asks the service about each access token, in the order first, second, third, ben.
  const signedIn = async () =>
    Promise.all(
      [first, second, third, ben].map(async ({ session }) => !(await auth.phone().getUser(session.access_token)).error),
    );
  await first.phone.signOut({ scope: 'local' });
  expect(await signedIn()).toEqual([false, true, true, true]);
  await second.phone.signOut({ scope: 'others' });
  expect(await signedIn()).toEqual([false, true, false, true]);
  // Without a scope the client asks for a global sign-out, which ends this session too. Ben's
  // stays, because the deletion is bound to the user's id.
  await second.phone.signOut();
  expect(await signedIn()).toEqual([false, false, false, true]);
});

it('keeps what the app notes about a person, and drops what it sets to null', async () => {
  const { phone } = await signIn('ben');
  await phone.updateUser({ data: { tone: 'sage', draws: 1 } });
  const { data } = await phone.updateUser({ data: { tone: null, zone: 'UTC' } });
  // `toEqual` would fail on a `tone` that is still there as null, so this proves that the key
  // itself is gone.
  expect(data.user?.user_metadata).toEqual({ draws: 1, zone: 'UTC' });
  const long = await phone.updateUser({ data: { zone: 'x'.repeat(9000) } });
  expect(long.error).toMatchObject({ status: 400, code: 'validation_failed' });
});

it('refuses tokens that are no user’s, forged or old', async () => {
  const { session } = await signIn('ben');
  const [head, , mark] = session.access_token.split('.');
  // Takes head and signature of a real token but another payload. The `sub` is a real person's, so
  // the signature is what has to give it away.
  const forged = `${head}.${Buffer.from(JSON.stringify({ sub: session.user.id, role: 'authenticated' })).toString('base64url')}.${mark}`;
  // Signs in two hours in the past, so that the token has run out once the clock is back. This
  // needs a token lifetime shorter than that.
  auth.pass(-7200);
  const { session: old } = await signIn('ben');
  auth.pass(7200);
  const cases = [
    [undefined, 'invalid claim: missing sub claim'],
    [forged, 'signature is invalid'],
    [old.access_token, 'token is expired'],
  ] as const;
  for (const [token, message] of cases) {
    const answer = await auth.send('GET', 'user', undefined, token);
    expect(answer.status).toBe(403);
    expect(await answer.text()).toContain(message);
  }
});
