/*
 * Drives Google sign-in through a running auth service, with a local HTTP server in the place of
 * Google's key list. beforeAll has to start that server first, because its port goes into the
 * address the service is given. tokenOf builds tokens and signIn sends them. Only the public half
 * of `google` is in the list, so a signature made with `stranger` can't verify. Both tests share
 * one service and its accounts, so they use different subjects and addresses.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startAuth, type AuthKit } from './kit';

const google = generateKeyPairSync('rsa', { modulusLength: 2048 });
const stranger = generateKeyPairSync('rsa', { modulusLength: 2048 });
let keys: Server;
let auth: AuthKit;

beforeAll(async () => {
  // The id 'one' is also the default `kid` of tokenOf, so a token finds its key unless a case
  // names another.
  const list = { keys: [{ ...google.publicKey.export({ format: 'jwk' }), kid: 'one', alg: 'RS256' }] };
  keys = createServer((_request, response) => void response.end(JSON.stringify(list)));
  await new Promise<void>((resolve) => keys.listen(0, '127.0.0.1', resolve));
  const googleKeys = `http://127.0.0.1:${(keys.address() as AddressInfo).port}`;
  auth = await startAuth({ googleKeys, googleClientIds: ['velmora-app'] });
});
afterAll(async () => {
  await auth.close();
  // close alone waits for open connections to end, and a fetch may have kept one alive.
  keys.closeAllConnections();
  keys.close();
});

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

/**
 * `claims` is spread last, so a case can replace any default, such as `exp` or `aud`. The
 * signature is RSA-SHA256 whatever `alg` says, so the 'none' case fails on its header and not on
 * its signature.
 */
function tokenOf(claims: object, { kid = 'one', alg = 'RS256', by = google } = {}) {
  const about = { iss: 'https://accounts.google.com', aud: 'velmora-app', exp: Math.floor(Date.now() / 1000) + 60 };
  const content = `${encode({ alg, kid })}.${encode({ ...about, email_verified: true, ...claims })}`;
  return `${content}.${sign('RSA-SHA256', Buffer.from(content), by.privateKey).toString('base64url')}`;
}
const signIn = (token: string, nonce?: string) => auth.phone().signInWithIdToken({ provider: 'google', token, nonce });

it('signs in with Google, joins the account of the same address and finds it again', async () => {
  const first = tokenOf({ sub: 'g1', email: 'New@example.com', name: 'Nia' });
  // Both calls race to create the account for 'g1'; the loser has to end up with the winner's.
  const [made, twice] = await Promise.all([signIn(first), signIn(first)]);
  expect(twice.data.user?.id).toBe(made.data.user?.id);
  expect(made.data.user).toMatchObject({ email: 'new@example.com', user_metadata: { name: 'Nia' } });
  // The address differs but `sub` doesn't: a returning person is found by Google's id.
  expect((await signIn(tokenOf({ sub: 'g1', email: 'moved@example.com' }))).data.user?.id).toBe(made.data.user?.id);

  const phone = auth.phone();
  await phone.signUp({ email: 'ada@example.com', password: 'set by a stranger' });
  const joined = await signIn(tokenOf({ sub: 'g2', email: 'ada@example.com' }));
  expect(joined.data.user?.app_metadata.providers).toEqual(['email', 'google']);
  expect(
    (await phone.signInWithPassword({ email: 'ada@example.com', password: 'set by a stranger' })).error?.code,
  ).toBe('invalid_credentials');
});

it('refuses every token that Google did not make for this app, now', async () => {
  const me = { sub: 'g3', email: 'eve@example.com' };
  // The token carries the hex SHA-256 of the nonce, while the app hands over the plain text.
  const nonce = createHash('sha256').update('a nonce').digest('hex');
  const cases: [string, string, string?][] = [
    ['Bad ID token', tokenOf(me, { by: stranger })],
    ['Bad ID token', tokenOf(me, { kid: 'unknown' })],
    ['Bad ID token', tokenOf(me, { alg: 'none' })],
    ['Bad ID token', tokenOf({ ...me, exp: 1 })],
    ['Bad ID token', tokenOf({ ...me, iss: 'https://thief.example' })],
    ['Bad ID token', 'no token'],
    ['Unacceptable audience in id_token: [another-app]', tokenOf({ ...me, aud: 'another-app' })],
    ['Passed nonce and nonce in id_token should either both exist or not.', tokenOf({ ...me, nonce })],
    ['Nonces mismatch', tokenOf({ ...me, nonce }), 'another nonce'],
    [
      'Unverified email with google. Verify the email with google in order to sign in',
      tokenOf({ ...me, email_verified: false }),
    ],
  ];
  for (const [message, token, given] of cases) expect((await signIn(token, given)).error?.message).toBe(message);
  // The same claims pass with the right nonce, so each refusal above comes from the one thing its
  // case changed.
  expect((await signIn(tokenOf({ ...me, nonce }), 'a nonce')).error).toBeNull();
});
