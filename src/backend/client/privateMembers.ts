import {
  type AuthError,
  AuthRetryableFetchError,
  isAuthSessionMissingError,
  type RealtimeClient,
  type Session,
  type SupabaseClient,
} from '@supabase/supabase-js';
import type { Database } from '@/backend/models/rows';

/*
 * What the library does otherwise than the app needs, and offers no way to change. A new version of the library may have
 * renamed any of these members: look here first.
 */

/** A failed read is not tried again: without network it would take seconds to fail, and callers have schedules of their own. */
export function readOnce(client: SupabaseClient<Database>): void {
  client['rest'].retry = false;
}

/** Takes the session from the device without asking the service, and tells "SIGNED_OUT". */
export const removeSession = (auth: SupabaseClient['auth']): Promise<void> => auth['_removeSession']();

/** The session that the device holds, also when its token has run out. Null when it holds none that can be read. */
export async function readSession(auth: SupabaseClient['auth']): Promise<Session | null> {
  const text = await auth['storage'].getItem(auth['storageKey']);
  try {
    const session = JSON.parse(text ?? 'null');
    return auth['_isValidSession'](session) && session.user?.id ? (session as Session) : null;
  } catch {
    return null;
  }
}

/**
 * Without network every try to join waits to be sent, and all would go out at once when it is back. A channel asks anew on
 * each connection, so what an ended one leaves behind is void.
 */
export function dropStaleJoins(realtime: RealtimeClient): void {
  realtime.stateChangeCallbacks.close.push(['stale', () => void (realtime.sendBuffer.length = 0)]);
}

/**
 * Makes calls fail at once while the session can't be refreshed, and work again as soon as it can.
 *
 * The library itself repeats a refresh that finds no network for 25 s while every call waits. After that it sends the
 * calls of a whole minute as a stranger's, and the backend answers that nobody is signed in. And it takes a service that
 * is too busy, or whose bill is unpaid, for one that has ended the session.
 */
export function refreshOnce(auth: SupabaseClient['auth']): void {
  const send = auth['fetch'];
  const refresh = auth['_refreshAccessToken'].bind(auth);
  const getSession = auth.getSession.bind(auth);

  auth['fetch'] = async (input, init) => {
    if (!String(input).includes('grant_type=refresh_token')) return send(input, init);
    const answer = await send(input, init).catch(failed);
    const isBusy = BUSY.includes(answer.status) || answer.status >= 500;
    return isBusy ? failed(new Error(`Not refreshed: ${answer.status}`)) : answer;
  };

  auth['_refreshAccessToken'] = (token: string) =>
    refresh(token).then(
      (answer: Awaited<ReturnType<typeof refresh>>) =>
        answer.error && !endsSession(answer.error) ? notRefreshed(answer.error) : answer,
      notRefreshed,
    );

  auth.getSession = async () => {
    auth['lastRefreshFailure'] = null; // it would stand for the next minute
    const answer = await getSession();
    if (answer.error instanceof AuthRetryableFetchError) throw answer.error; // any other says that the session is over
    return answer;
  };
}

/** Too slow, too many at once for one session, or too many at all: it may be renewed later. */
const BUSY = [408, 409, 429];

/**
 * Only the auth service itself ends a session, and it gives a code for its reason. Whatever stands before it refuses without
 * one, and everything at once: for an unpaid bill, or a plan that is used up.
 */
const endsSession = (error: AuthError) => isAuthSessionMissingError(error) || Boolean(error.code);

const notRefreshed = (error: unknown) => ({
  data: { session: null, user: null },
  error: new AuthRetryableFetchError(error instanceof Error ? error.message : String(error), 0),
});

/** What `fetch` throws the library takes for a reason to repeat. What an answer throws ends the refresh. */
function failed(error: unknown): Response {
  return {
    get ok(): boolean {
      throw error;
    },
  } as Response;
}
