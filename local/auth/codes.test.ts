/*
 * Tests sign-in codes, links and address changes from the outside, with client calls, the mails
 * that arrive and a few looks into the database. One service is started for all the tests, and its
 * clock is moved by hand with `auth.pass`. Accounts and time carry over from test to test, so each
 * test uses addresses of its own.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startAuth, type AuthKit } from './kit';

let auth: AuthKit;
beforeAll(async () => void (auth = await startAuth({ siteUrl: 'https://velmora.example' })));
afterAll(() => auth.close());

/** Someone who has signed up with a code, and the wait for the next mail is over. */
async function signUp(email: string) {
  const phone = auth.phone();
  expect(await phone.signInWithOtp({ email })).toMatchObject({ error: null });
  const { code } = await auth.mailTo(email);
  const { data, error } = await phone.verifyOtp({ email, token: code, type: 'email' });
  if (error || !data.user) throw error ?? new Error('no user');
  auth.pass(60);
  // The code is already spent, which lets a test try it a second time.
  return { phone, user: data.user, code };
}

/**
 * Wrong, used, outdated and misdirected codes get this same answer, so a refusal doesn't tell
 * which it was.
 */
const EXPIRED = { status: 403, code: 'otp_expired', message: 'Token has expired or is invalid' };

it('signs up and in with a code, once, and says in the token how', async () => {
  const { phone, user, code } = await signUp('ada@example.com');
  expect(user).toMatchObject({ email: 'ada@example.com', identities: [{ provider: 'email' }] });
  const claims = (await phone.getClaims()).data?.claims;
  expect(claims).toMatchObject({
    sub: user.id,
    role: 'authenticated',
    aud: 'authenticated',
    aal: 'aal1',
    amr: [{ method: 'otp', timestamp: expect.any(Number) }],
  });
  const { rows } = await auth.db.query(
    'select user_id, encrypted_password from auth.users u join auth.sessions s on user_id = u.id where s.id = $1',
    [claims?.session_id],
  );
  expect(rows).toEqual([{ user_id: user.id, encrypted_password: expect.any(String) }]);

  // `spend` deleted the row of this code, so a second try finds nothing to match.
  const again = { email: 'ada@example.com', token: code, type: 'email' } as const;
  expect((await phone.verifyOtp(again)).error).toMatchObject(EXPIRED);
  // Other capitals must still lead to the same account. The code is then entered as `magiclink`,
  // which stands for the same purpose as `email`.
  await phone.signInWithOtp({ email: 'Ada@Example.com', options: { shouldCreateUser: false } });
  const second = await phone.verifyOtp({
    ...again,
    token: (await auth.mailTo('ada@example.com')).code,
    type: 'magiclink',
  });
  expect(second.data.user?.id).toBe(user.id);
});

it('refuses a code that is wrong, replaced, too old, for something else or guessed at too often', async () => {
  const email = 'ben@example.com';
  const { phone } = await signUp(email);
  const verify = async (token: string, type: 'email' | 'recovery' = 'email') =>
    (await phone.verifyOtp({ email, token, type })).error;
  const ask = async () => {
    expect((await phone.signInWithOtp({ email })).error).toBeNull();
    // Lets the next mail go out at once, but also makes the code 60 seconds old before it is
    // returned.
    auth.pass(60);
    return (await auth.mailTo(email)).code;
  };
  // Moves the first digit up by one, 9 becoming 0, so the result has the same length and is sure
  // to differ: "912345" becomes "012345".
  const wrong = (code: string) => code.replace(/^./, (digit) => String((Number(digit) + 1) % 10));

  const replaced = await ask();
  const aged = await ask();
  // Two random codes can happen to be equal. The replaced one would then be valid, so a wrong one
  // is tried instead.
  expect(await verify(replaced === aged ? wrong(aged) : replaced)).toMatchObject(EXPIRED);
  expect(await verify(aged, 'recovery')).toMatchObject(EXPIRED);
  // `ask` has already passed 60 seconds, so the code is now 3600 seconds old. It has counted one
  // wrong try so far, the replaced code, as the recovery attempt looks for another purpose; its
  // age alone is what refuses it.
  auth.pass(3600 - 60);
  expect(await verify(aged)).toMatchObject(EXPIRED);

  const guessed = await ask();
  // Each miss raises `wrong_tries`; at 5 the row no longer matches, so even the right code fails.
  // Asking anew sets the count back to 0.
  for (let tries = 0; tries < 5; tries++) expect(await verify(wrong(guessed))).toMatchObject(EXPIRED);
  expect(await verify(guessed)).toMatchObject(EXPIRED);
  expect(await verify(await ask())).toBeNull();
});

it('lets only one of two requests have the code', async () => {
  const email = 'cleo@example.com';
  await auth.phone().signInWithOtp({ email });
  const { code } = await auth.mailTo(email);
  const both = await Promise.all([1, 2].map(() => auth.phone().verifyOtp({ email, token: code, type: 'signup' })));
  // Either request may win, so the results are sorted, which puts undefined, the success, last.
  // The loser waits for the winner's row lock and then finds the row deleted.
  expect(both.map(({ error }) => error?.code).sort()).toEqual(['otp_expired', undefined]);
});

it('answers alike whether or not an address has an account, and spaces the mails to it', async () => {
  await signUp('dora@example.com');
  for (const email of ['dora@example.com', 'nobody@example.com']) {
    const phone = auth.phone();
    const known = email.startsWith('dora') ? 1 : 0;
    const mails = await auth.mails(email);
    const asked = performance.now();
    expect((await phone.signInWithOtp({ email, options: { shouldCreateUser: false } })).error).toBeNull();
    // `sendMails` takes at least 30 milliseconds even with nothing to send; one less here allows
    // for timer rounding.
    expect(performance.now() - asked).toBeGreaterThan(29); // far longer than it takes to find nobody
    // Half a second of the minute is left, which the message rounds up to 1. The address without
    // an account has to wait just the same.
    auth.pass(59.5);
    expect((await phone.resetPasswordForEmail(email)).error).toMatchObject({
      status: 429,
      code: 'over_email_send_rate_limit',
      message: 'For security purposes, you can only request this after 1 seconds.',
    });
    auth.pass(0.5);
    expect((await phone.resetPasswordForEmail(email)).error).toBeNull();
    auth.pass(60);
    expect((await phone.resend({ type: 'signup', email })).error).toBeNull();
    auth.pass(60);
    expect((await phone.signUp({ email, password: 'long enough' })).error).toBeNull();
    auth.pass(60);
    // The answers are alike, but the mailboxes differ: over all these requests the known address
    // gets two mails and the unknown one gets one.
    expect(await auth.mails(email)).toBe(mails + (known ? 2 : 1));
  }
});

it('lets a link sign in once, and only at an address of the project', async () => {
  const email = 'emil@example.com';
  await auth.phone().signInWithOtp({ email, options: { emailRedirectTo: 'https://thief.example/' } });
  const { link } = await auth.mailTo(email);
  const open = async () => {
    // Not followed, so that the test can read where the redirect leads and what comes after the
    // `#`.
    const answer = await fetch(link, { redirect: 'manual' });
    const [page, told] = (answer.headers.get('location') ?? '').split('#');
    return { status: answer.status, page, told: Object.fromEntries(new URLSearchParams(told)) };
  };
  const opened = await open();
  // The foreign address asked for above was replaced by the site's own, so the tokens don't travel
  // there.
  expect(opened).toMatchObject({ status: 303, page: 'https://velmora.example/', told: { type: 'signup' } });
  expect((await auth.phone().getUser(opened.told.access_token)).data.user?.email).toBe(email);
  expect((await open()).told).toEqual({
    error: 'access_denied',
    error_code: 'otp_expired',
    error_description: 'Email link is invalid or has expired',
  });
});

it('changes an address once both the old and the new one have confirmed it', async () => {
  const [old, wanted] = ['fay@example.com', 'fay@new.example'];
  const { phone, user } = await signUp(old);
  expect((await phone.updateUser({ email: wanted })).data.user).toMatchObject({ email: old, new_email: wanted });
  const confirm = async (email: string) =>
    phone.verifyOtp({ email, token: (await auth.mailTo(email)).code, type: 'email_change' });
  // `confirmMove` answers "half" while the other code is still open, so there is neither an error
  // nor a user or session yet.
  expect(await confirm(wanted)).toMatchObject({ data: { user: null, session: null }, error: null });
  // The second code completes the move, and the email identity has to change along with the user.
  expect((await confirm(old)).data.user).toMatchObject({ id: user.id, email: wanted, identities: [{ email: wanted }] });
});

it('tells that an address is taken only to who can read its mail', async () => {
  const [old, taken] = ['gus@example.com', 'taken@example.com'];
  const { phone } = await signUp(old);
  // The minute that passes in `signUp` is needed here: `issueMove` spaces the mails to the new
  // address as well as those to the old one.
  await signUp(taken);
  expect((await phone.updateUser({ email: taken })).error).toBeNull();
  const confirm = async (email: string) =>
    phone.verifyOtp({ email, token: (await auth.mailTo(email)).code, type: 'email_change' });
  expect((await confirm(old)).error).toBeNull();
  // The clash comes out only now, with the code from the taken mailbox. `confirmMove` then drops
  // the pending address, and the account keeps its old one.
  expect((await confirm(taken)).error).toMatchObject({ status: 422, code: 'email_exists' });
  expect((await phone.getUser()).data.user).toMatchObject({ email: old });
});
