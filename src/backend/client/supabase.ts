import { createClient, isAuthApiError, isAuthSessionMissingError, type Session } from '@supabase/supabase-js';
import type { Database } from '@/backend/models/rows';
import { config } from '@/platform/device/config';
import { backendOf } from '@/platform/device/configReader';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { sessionStore } from '@/platform/kept/sessionStore';
import { storage } from '@/platform/kept/storage';
import { fetchInTime } from './fetchInTime';
import { readOnce, readSession, refreshOnce, removeSession } from './privateMembers';
import { createRealtimePause } from './realtimePause';
import { realtimeSocket } from './realtimeSocket';
import { socketDelay } from './retry';
import { SESSION_NAME, withOneName } from './sessionName';

const { url, anonKey } = backendOf(config);

/** For requests that the client doesn't make itself. */
export const SUPABASE_URL = url;
export const SUPABASE_ANON_KEY = anonKey;

const fetchAndRenew: typeof fetch = async (input, init) => {
  const answer = await fetchInTime(input, init);
  if (answer.ok && String(input).startsWith(`${url}/auth/`)) return withoutEnd(answer);
  if (answer.status === 401) renew(new Headers(init?.headers).get('authorization')).catch(() => {});
  return answer;
};

/**
 * The library judges by the phone's clock whether a token still holds. Without the service's own time for its end it counts
 * from now by that clock, too; otherwise a phone that is an hour fast renews each token as soon as it has it.
 */
function withoutEnd(answer: Response): Response {
  const read = answer.json.bind(answer);
  answer.json = async () => ({ ...(await read()), expires_at: undefined });
  return answer;
}

/**
 * The one client of the backend. Tables and procedures are called through `ask`. Every request ends in time.
 * `auth.getSession` rejects while it can't be told who is signed in: offline with a token that has run out, or while the
 * phone's keystore is locked. That is no sign-out.
 */
export const supabase = createClient<Database>(url, anonKey, {
  auth: {
    storage: withOneName(url, sessionStore, storage),
    storageKey: SESSION_NAME,
    persistSession: true,
    autoRefreshToken: true,
    detectSessionInUrl: false,
  },
  global: { fetch: fetchAndRenew },
  realtime: { reconnectAfterMs: socketDelay },
});
refreshOnce(supabase.auth);
readOnce(supabase);

/**
 * Ends the session on this device alone, for when the backend can't be asked to end it. Tells "SIGNED_OUT" as any
 * sign-out does, and a refresh still under way does not bring the session back.
 */
export const forgetSession = (): Promise<void> => removeSession(supabase.auth);

/**
 * On a phone whose clock was put back, a token seems to hold for hours after it has run out. A refusal renews it. When
 * that is refused too, the session was ended from afar, and the library would keep it for as long as its token seems good.
 */
async function renew(refused: string | null): Promise<void> {
  const { data } = await supabase.auth.getSession();
  if (refused !== `Bearer ${data.session?.access_token}`) return;
  const { error } = await supabase.auth.refreshSession();
  if (isAuthApiError(error) || isAuthSessionMissingError(error)) await forgetSession();
}

/** Says who is signed in where `auth.getSession` can't, for want of a network. Its token may have run out. */
export const storedSession = (): Promise<Session | null> => readSession(supabase.auth);

const socket = realtimeSocket(supabase.realtime);
const pause = createRealtimePause({ ...socket, inFront: isInFront });

/** Finds out within seconds whether realtime is still connected, and connects it anew if not. */
export const checkRealtime = socket.check;

/** True while realtime is disconnected because the app has been in the background. */
export const realtimePaused = pause.paused;
/**
 * Runs the callback whenever the app comes back to the front, and when a hold ends a pause; until the returned function
 * is called. It is told whether realtime was disconnected meanwhile. If so no channel hears any more, whatever its state
 * says: open each anew.
 */
export const onRealtimeResume = pause.onResume;
/** Keeps realtime connected in the background until the returned function is called. */
export const holdRealtime = pause.hold;

onFrontChange((inFront) => {
  if (inFront) {
    void supabase.auth.startAutoRefresh();
    pause.front();
  } else {
    void supabase.auth.stopAutoRefresh();
    pause.background();
  }
});
if (!isInFront()) pause.background(); // started without a screen, as for a notification's action
