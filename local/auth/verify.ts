/*
 * Trades the proof from a mail for a session, either as JSON for an app (`verifyCode`) or as a
 * redirect for a browser (`openLink`). Both spend the proof and call `signInByProof` within one
 * transaction, so a proof isn't used up when starting the session fails. The result is a session,
 * null for a bad proof, or `half` or `taken` for a change of address that isn't done. `verifyCode`
 * turns these into statuses, while `openLink` puts them into the fragment of the address it
 * redirects to.
 */
import type { Queryable } from '../database/database';
import type { Answer, Call } from '../http';
import { purposeOf, spendCode, spendLink, type Proof } from './codes';
import { refusal, type Context } from './context';
import { confirmMove } from './emailChange';
import { emailOf, readBody, textOf } from './input';
import { confirmEmail } from './people';
import { redirectOf } from './redirects';
import { startSession, type SessionAnswer } from './sessions';

/** Signs in with the code of a mail, or with the token of its link. */
export async function verifyCode(context: Context, call: Call): Promise<Answer> {
  const body = await readBody(call);
  const type = textOf(body, 'type');
  if (type === '') throw refusal(400, 'validation_failed', 'Verify requires a verification type');
  const purpose = purposeOf(type);
  if (!purpose) throw refusal(400, 'validation_failed', 'Unsupported verification type');
  const link = textOf(body, 'token_hash');
  const code = textOf(body, 'token');
  if (link === '' && code === '') throw refusal(400, 'validation_failed', 'Verify requires a token or a token hash');
  // A token hash needs no address beside it, and it wins when both it and a code are sent.
  const email = link === '' ? emailOf(body, 'Only an email address or phone number should be provided on verify') : '';
  const session = await context.db.transaction(async (tx) => {
    const spent = link === '' ? spendCode(context, tx, purpose, email, code) : spendLink(context, tx, purpose, link);
    return signInByProof(context, tx, await spent);
  });
  // The refusals are thrown after the transaction and not inside it, where throwing would also
  // undo what was written while the proof was spent.
  if (!session) throw refusal(403, 'otp_expired', link === '' ? 'Token has expired or is invalid' : LINK_EXPIRED);
  if (session === 'taken') throw refusal(422, 'email_exists', TAKEN);
  // `half` is a success without a session: the client gets a message and no tokens.
  return { status: 200, body: session === 'half' ? { code: '200', msg: HALF_CONFIRMED } : session };
}

const LINK_EXPIRED = 'Email link is invalid or has expired';
const TAKEN = 'A user with this email address has already been registered';
const HALF_CONFIRMED = 'Confirmation link accepted. Please proceed to confirm link sent to the other email';

/** The link of a mail was opened: hands a session, or the reason why there is none, to the page that it leads to. */
export async function openLink(context: Context, call: Call): Promise<Answer> {
  const type = call.query.get('type') ?? '';
  const purpose = purposeOf(type);
  const token = call.query.get('token') ?? '';
  // An unknown type never reaches the database and ends up as null below, so the page is told the
  // same as for an expired link.
  const session =
    purpose &&
    (await context.db.transaction(async (tx) =>
      signInByProof(context, tx, await spendLink(context, tx, purpose, token)),
    ));
  const told = new URLSearchParams(tellOf(session ?? null, type));
  // Browsers don't send the part after `#` to a server, so the tokens reach the page's scripts but
  // not its host's request logs. The 303 makes the browser fetch the page with GET.
  return { status: 303, headers: { Location: `${redirectOf(context, call)}#${told}` } };
}

function tellOf(session: SessionAnswer | 'half' | 'taken' | null, type: string): Record<string, string> {
  if (session === null) return { error: 'access_denied', error_code: 'otp_expired', error_description: LINK_EXPIRED };
  if (session === 'taken') return { error: 'access_denied', error_code: 'email_exists', error_description: TAKEN };
  if (session === 'half') return { message: HALF_CONFIRMED };
  const { access_token, expires_at, expires_in, refresh_token, token_type } = session;
  // Search parameters are strings, hence the templates around the numbers. The `user` of the
  // session is left out, and `type` tells the page which kind of mail was opened.
  return { access_token, expires_at: `${expires_at}`, expires_in: `${expires_in}`, refresh_token, token_type, type };
}

async function signInByProof(context: Context, tx: Queryable, proof: Proof | null) {
  if (!proof) return null;
  if (proof.purpose === 'email_change') {
    const moved = await confirmMove(context, tx, proof.userId);
    // `half` and `taken` go back to the caller as they are; only a finished move goes on to a
    // session.
    if (moved !== 'done') return moved;
  }
  // Comes before `startSession`, which reads the person within the same transaction and so answers
  // with the address already confirmed.
  await confirmEmail(context, tx, proof.userId);
  return startSession(context, tx, proof.userId, 'otp');
}
