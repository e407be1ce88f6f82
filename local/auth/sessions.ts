import { randomUUID } from 'node:crypto';
import type { Queryable } from '../database/database';
import type { Call } from '../http';
import { signToken } from '../tokens';
import { isSealOf, oneRow, refusal, seal, timeIn, type Context } from './context';
import { personById, type Person } from './people';

/** How somebody proved who they are: `otp` is a code or link from an e-mail. */
type Method = 'otp' | 'password' | 'oauth';

type Session = { id: string; userId: string; amr: object[]; refreshes: number };

export async function startSession(context: Context, tx: Queryable, userId: string, method: Method) {
  const now = timeIn(context);
  const session: Session = {
    id: randomUUID(),
    userId,
    amr: [{ method, timestamp: Math.floor(context.now() / 1000) }],
    refreshes: 0,
  };
  await tx.query('insert into auth.sessions (id, user_id, created_at, updated_at, amr) values ($1, $2, $3, $3, $4)', [
    session.id,
    userId,
    now,
    JSON.stringify(session.amr),
  ]);
  await tx.query('update auth.users set last_sign_in_at = $2 where id = $1', [userId, now]);
  return answerSession(context, tx, session);
}

/** The tokens of a session, as clients keep them. */
async function answerSession(context: Context, tx: Queryable, session: Session) {
  const user = await personById(tx, session.userId);
  if (!user) throw refusal(403, 'user_not_found', 'User from sub claim in JWT does not exist');
  const iat = Math.floor(context.now() / 1000);
  const lifetime = context.settings.auth.tokenLifetime;
  const claims = {
    iss: `${context.origin()}/auth/v1`,
    sub: user.id,
    aud: 'authenticated',
    exp: iat + lifetime,
    iat,
    email: user.email,
    phone: '',
    app_metadata: user.app_metadata,
    user_metadata: user.user_metadata,
    role: 'authenticated',
    aal: 'aal1',
    amr: session.amr,
    session_id: session.id,
    is_anonymous: false,
  };
  return {
    access_token: signToken(claims, context.secret),
    token_type: 'bearer',
    expires_in: lifetime,
    expires_at: iat + lifetime,
    refresh_token: refreshToken(context, session.id, session.refreshes),
    user,
  };
}

export type SessionAnswer = Awaited<ReturnType<typeof answerSession>>;

/** The token names its session and its turn, so a token that was used long ago still tells which session to end. */
const refreshToken = (context: Context, id: string, turn: number) =>
  `${id}.${turn}.${seal(context, `refresh:${id}:${turn}`)}`;

/**
 * Exchanges the newest refresh token for the next one. The one before it gets the newest again, however late it comes:
 * a phone that never heard the answer has no other.
 */
export async function refreshSession(context: Context, token: string): Promise<SessionAnswer> {
  const [id = '', turnText = '', mark = ''] = token.split('.');
  if (!isSealOf(context, `refresh:${id}:${turnText}`, mark)) {
    throw refusal(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
  }
  const turn = Number(turnText);
  const answer = await context.db.transaction(async (tx) => {
    const { rows } = await tx.query<Session & { expired: boolean }>(
      `select id, user_id as "userId", amr, refreshes, coalesce(not_after <= $2, false) as expired
        from auth.sessions where id = $1 for update`,
      [id, timeIn(context)],
    );
    const session = rows[0];
    if (!session) return refusal(400, 'session_not_found', 'Invalid Refresh Token: No Valid Session Found');
    if (session.expired) return refusal(400, 'session_expired', 'Invalid Refresh Token: Session Expired');
    if (turn < session.refreshes - 1) {
      // Two hold tokens of this session, and one of them may be a thief.
      await tx.query('delete from auth.sessions where id = $1', [id]);
      return refusal(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
    }
    await tx.query(
      `update auth.sessions set refreshes = $2, updated_at = $3, refreshed_at = $3::timestamptz at time zone 'utc'
        where id = $1`,
      [id, turn + 1, timeIn(context)],
    );
    return answerSession(context, tx, { ...session, refreshes: turn + 1 });
  });
  if (answer instanceof Error) throw answer;
  return answer;
}

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** Who asks, as long as their session has not ended. */
export async function readCaller(context: Context, call: Call): Promise<{ person: Person; sessionId: string | null }> {
  const { sub, session_id: sessionId = null } = call.caller.claims;
  if (typeof sub !== 'string') throw refusal(403, 'bad_jwt', 'invalid claim: missing sub claim');
  if (!UUID.test(sub)) throw refusal(403, 'bad_jwt', 'invalid claim: sub claim must be a UUID');
  const person = await personById(context.db, sub);
  if (!person) throw refusal(403, 'user_not_found', 'User from sub claim in JWT does not exist');
  if (sessionId === null) return { person, sessionId };
  const { alive } = await oneRow<{ alive: boolean }>(
    context.db,
    `select exists (select from auth.sessions
      where id::text = $1 and user_id = $2 and (not_after is null or not_after > $3)) as alive`,
    [String(sessionId), sub, timeIn(context)],
  );
  if (!alive) throw refusal(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');
  return { person, sessionId: String(sessionId) };
}

/** Ends this session, all others of the person, or every one. */
export async function endSessions(db: Queryable, userId: string, scope: string, sessionId: string | null) {
  await db.query(
    `delete from auth.sessions where user_id = $1
      and case $2 when 'local' then id::text = $3 when 'others' then id::text is distinct from $3 else true end`,
    [userId, scope, sessionId],
  );
}
