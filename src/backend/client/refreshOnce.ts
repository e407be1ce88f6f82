import type { SupabaseClient } from '@supabase/supabase-js';

/**
 * Makes a session that can't be refreshed just now fail whatever needs it, at once and as often as it is needed.
 *
 * The library itself repeats a refresh for 25 s while every call waits. Then it sends the calls of the next minute as a
 * stranger's, and the backend answers that nobody is signed in. It also ends the session when the service is too busy.
 */
export function refreshOnce(auth: SupabaseClient['auth']): void {
  const send = auth['fetch'];
  auth['fetch'] = async (input, init) => {
    if (!String(input).includes('grant_type=refresh_token')) return send(input, init);
    try {
      const answer = await send(input, init);
      if (answer.status < 500 && answer.status !== 429) return answer; // a new token, or a refusal that ends the session
      throw new Error(`The session could not be refreshed: status ${answer.status}`);
    } catch (error) {
      // What `fetch` throws the library would repeat; what an answer throws it passes on. Others may wait for the same.
      auth['refreshingDeferred']?.promise.then(undefined, () => {});
      return {
        get ok(): boolean {
          throw error;
        },
      } as Response;
    }
  };
}
