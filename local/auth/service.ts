/*
 * Builds the auth service: a table of routes over one shared context, and one place that turns
 * failures into answers. `handle` looks up method and path, runs the handler and passes on its
 * answer. Whatever a handler throws goes through `answerTo`, which picks the status and the text,
 * and then through `inFormOf`, which shapes the body for the version that the client names.
 * Handlers can therefore throw a refusal from any depth and needn't know about versions.
 */
import { isSqlError } from '../database/database';
import { Refusal, type Answer, type Call } from '../http';
import type { Ground, Service } from '../service';
import type { TokenFault } from '../tokens';
import { changeAccount, readAccount, signOut } from './account';
import { refusal, type Context } from './context';
import { createGoogleReader, GOOGLE_KEYS } from './google';
import { askForCode, recover, resend, signUp } from './mailRequests';
import { grantTokens } from './signIn';
import { openLink, verifyCode } from './verify';

type AuthOptions = Partial<Pick<Context, 'now' | 'googleKeys'>>;

/** Accounts and sessions: what `supabase.auth` speaks to. */
export function createAuth(ground: Ground, options: AuthOptions = {}): Service {
  // `options` is spread last, so a clock or key source given by the caller replaces the default.
  const context: Context = { ...ground, now: Date.now, googleKeys: GOOGLE_KEYS, ...options };
  // Made once per service and handed to each `POST token` call, so all of them use the same
  // reader.
  const readGoogle = createGoogleReader(context);
  const routes = new Map<string, (call: Call) => Promise<Answer> | Answer>([
    ['GET health', () => ({ status: 200, body: HEALTH })],
    ['GET settings', () => ({ status: 200, body: describeSettings(context) })],
    ['POST otp', (call) => askForCode(context, call)],
    ['POST signup', (call) => signUp(context, call)],
    ['POST recover', (call) => recover(context, call)],
    ['POST resend', (call) => resend(context, call)],
    ['POST verify', (call) => verifyCode(context, call)],
    ['GET verify', (call) => openLink(context, call)],
    ['POST token', (call) => grantTokens(context, readGoogle, call)],
    ['GET user', (call) => readAccount(context, call)],
    ['PUT user', (call) => changeAccount(context, call)],
    ['POST logout', (call) => signOut(context, call)],
  ]);
  // Paths without their method tell a wrong method from an unknown address: `DELETE user` gets 405
  // because `user` is here, `GET nowhere` gets 404.
  const paths = new Set([...routes.keys()].map((route) => route.split(' ')[1]));

  return {
    async handle(call) {
      const path = call.path.join('/');
      try {
        const route = routes.get(`${call.method} ${path}`);
        // The `await` matters: without it a rejected promise would leave this `try` before it
        // fails, and the `catch` would never shape the error.
        if (route) return await route(call);
        throw paths.has(path)
          ? refusal(405, 'validation_failed', 'Method not allowed')
          : refusal(404, 'validation_failed', 'No such address');
      } catch (error) {
        return inFormOf(call, answerTo(error, context));
      }
    },
    // Only the fault is passed in, not the call, so the client's version can't be read and the
    // newer form is used for everyone.
    badToken: (fault) => inNewForm(refusal(403, 'bad_jwt', `invalid JWT: ${FAULTS[fault]}`).answer),
    // The method counts too: `POST verify` shares its path with the mailed link but isn't open.
    open: (call) => call.method === 'GET' && ['verify', 'health'].includes(call.path.join('/')),
  };
}

const FAULTS: Record<TokenFault, string> = {
  malformed: 'unable to parse or verify signature, token is malformed',
  forged: 'unable to parse or verify signature, token signature is invalid: signature is invalid',
  expired: 'unable to parse or verify signature, token has invalid claims: token is expired',
};

const HEALTH = { version: 'local', name: 'auth', description: 'Accounts and sessions of the embedded backend' };

/**
 * Google shows as enabled once there is at least one client id, the same condition that
 * `byIdentityToken` checks before it accepts a token. The other values are fixed.
 */
const describeSettings = ({ settings }: Context) => ({
  external: { email: true, phone: false, anonymous_users: false, google: settings.auth.googleClientIds.length > 0 },
  disable_signup: false,
  mailer_autoconfirm: false,
  phone_autoconfirm: false,
  sms_provider: '',
  saml_enabled: false,
});

/** Texts that Postgres can't hold: a zero character, half of a surrogate pair. */
const UNTEXTS = ['22021', '22P02', '22P05'];

/**
 * Refusals carry their own answer and aren't logged. An unexpected error goes to the log in full,
 * while the client gets only a general text.
 */
function answerTo(error: unknown, context: Context): Answer {
  if (error instanceof Refusal) return error.answer;
  if (isSqlError(error) && UNTEXTS.includes(error.code)) {
    return refusal(400, 'validation_failed', 'The request holds characters that are no text').answer;
  }
  context.log('auth: a request failed', error);
  return refusal(500, 'unexpected_failure', 'Unexpected failure, please check server logs for more information').answer;
}

const VERSION = 'X-Supabase-Api-Version';
/**
 * Versions are compared as strings, which works because dates written year first sort by time:
 * '2023-12-31' comes before '2024-01-01'.
 */
const NEW_FORM = '2024-01-01';

/** Clients that name this version, or a later one, read the word for a refusal in `code`. */
const inNewForm = (answer: Answer): Answer => ({
  ...answer,
  headers: { ...answer.headers, [VERSION]: NEW_FORM },
});

/**
 * Reached only from the `catch`, so successful answers keep their body. For an older client,
 * status 403 with `{ code: 'otp_expired', message }` becomes `{ code: 403, error_code:
 * 'otp_expired', msg }`, and further fields stay as they are.
 */
function inFormOf(call: Call, answer: Answer): Answer {
  // A missing header becomes an empty string, which sorts before any date and so selects the older
  // form.
  if (String(call.headers[VERSION.toLowerCase()] ?? '') >= NEW_FORM) return inNewForm(answer);
  const { code, message, ...more } = answer.body as { code?: string; message?: string };
  return { ...answer, body: { code: answer.status, error_code: code, msg: message, ...more } };
}
