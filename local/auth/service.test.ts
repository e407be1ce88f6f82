/*
 * Sends requests over HTTP to one running auth service and checks how it refuses them. The table
 * pairs a route and a raw body with the status and error word that must come back, and the last
 * test checks that the service still answers after an oversized body. The tests share the kit that
 * `beforeAll` starts.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startAuth, type AuthKit } from './kit';

let auth: AuthKit;
beforeAll(async () => void (auth = await startAuth()));
afterAll(() => auth.close());

/**
 * Both values are `unknown` so that a row can send a wrong type, such as the number 7 for a
 * password.
 */
const password = (email: unknown, secret: unknown) => JSON.stringify({ email, password: secret });

// Bodies are raw strings, because some rows need JSON that is cut off or missing. `constructor`
// and `toString` are names that plain objects inherit, so a bare property lookup would find
// something for them.
it.each<[string, string | undefined, number, string]>([
  ['POST otp', '{"email":', 400, 'bad_json'],
  ['POST otp', undefined, 400, 'bad_json'],
  ['POST otp', '["a@example.com"]', 400, 'bad_json'],
  ['POST otp', '{"email":["a@example.com"]}', 400, 'bad_json'],
  ['POST otp', '{"email":"a@example.com","create_user":"no"}', 400, 'bad_json'],
  ['POST otp', '{"email":"a@example.com","data":{"name":"\\u0000"}}', 400, 'validation_failed'],
  ['POST otp', '{"email":"a@example"}', 400, 'validation_failed'],
  ['POST otp', '{"email":"a b@example.com"}', 400, 'validation_failed'],
  ['POST otp', `{"email":"${'a'.repeat(250)}@example.com"}`, 400, 'validation_failed'],
  ['POST otp', '{"phone":"123456"}', 400, 'phone_provider_disabled'],
  ['POST signup', '{"data":{}}', 422, 'anonymous_provider_disabled'],
  ['POST signup', '{"email":"a@example.com"}', 400, 'validation_failed'],
  ['POST verify', '{"email":"a@example.com","token":"123456"}', 400, 'validation_failed'],
  ['POST verify', '{"email":"a@example.com","token":"123456","type":"constructor"}', 400, 'validation_failed'],
  ['POST verify', '{"email":"a@example.com","type":"email"}', 400, 'validation_failed'],
  ['POST verify', '{"email":"a@example.com","token":"123456","type":"email"}', 403, 'otp_expired'],
  ['POST token?grant_type=toString', '{}', 400, 'validation_failed'],
  ['POST token?grant_type=password', '{"password":"x"}', 400, 'validation_failed'],
  ['POST token?grant_type=password', password('a@example.com', 7), 400, 'bad_json'],
  ['POST token?grant_type=password', password('a@example.com', '\u0000'), 400, 'validation_failed'],
  ['POST token?grant_type=password', password('a@example.com', 'x'.repeat(50_000)), 400, 'invalid_credentials'],
  ['POST token?grant_type=refresh_token', '{"refresh_token":"x.y.z.w"}', 400, 'refresh_token_not_found'],
  ['POST token?grant_type=id_token', '{"id_token":"x","provider":"google"}', 400, 'provider_disabled'],
  ['DELETE user', undefined, 405, 'validation_failed'],
  ['GET nowhere', undefined, 404, 'validation_failed'],
])('%s with %s is refused with %i %s', async (route, body, status, code) => {
  // The query stays part of the path: `POST token?grant_type=password` splits into `POST` and
  // `token?grant_type=password`.
  const [method = '', path = ''] = route.split(' ');
  const answer = await auth.send(method, path, body);
  // `code` is the numeric status here and the word stands in `error_code`, the form for callers
  // that name no newer API version.
  expect([answer.status, await answer.json()]).toMatchObject([status, { code: status, error_code: code, msg: /./ }]);
});

it('refuses a body that is far too long, and goes on', async () => {
  // The table's password of 50,000 characters is still read and judged as wrong, so the limit on a
  // body lies between that and this one.
  expect((await auth.send('POST', 'otp', password('a@example.com', 'x'.repeat(100_000)))).status).toBe(413);
  const settings = await (await auth.send('GET', 'settings')).json();
  expect(settings).toMatchObject({ external: { email: true, google: false }, disable_signup: false });
  expect((await fetch(`${auth.url}/auth/v1/health`)).status).toBe(200);
});
