import { AuthRetryableFetchError, type SupabaseClient } from '@supabase/supabase-js';

/**
 * Makes calls fail at once while the session can't be refreshed, and work again as soon as it can.
 *
 * The library itself repeats a refresh that finds no network for 25 s while every call waits. After that it sends the
 * calls of a whole minute as a stranger's, and the backend answers that nobody is signed in. And it takes a service that
 * is too busy for one that has ended the session.
 */
export function refreshOnce(auth: SupabaseClient['auth']): void {
  const send = auth['fetch'];
  const refresh = auth['_refreshAccessToken'].bind(auth);
  const getSession = auth.getSession.bind(auth);

  auth['fetch'] = async (input, init) => {
    if (!String(input).includes('grant_type=refresh_token')) return send(input, init);
    const answer = await send(input, init).catch(failed);
    const isBusy = answer.status === 429 || answer.status >= 500;
    return isBusy ? failed(new Error(`Not refreshed: ${answer.status}`)) : answer;
  };

  auth['_refreshAccessToken'] = (token: string) =>
    refresh(token).catch((error: unknown) => ({
      data: { session: null, user: null },
      error: new AuthRetryableFetchError(error instanceof Error ? error.message : String(error), 0),
    }));

  auth.getSession = async () => {
    auth['lastRefreshFailure'] = null; // it would stand for the next minute
    const answer = await getSession();
    if (answer.error instanceof AuthRetryableFetchError) throw answer.error; // any other says that the session is over
    return answer;
  };
}

/** What `fetch` throws the library takes for a reason to repeat. What an answer throws ends the refresh. */
function failed(error: unknown): Response {
  return {
    get ok(): boolean {
      throw error;
    },
  } as Response;
}
