import { ask, BackendError } from '@/backend/client/ask';
import { onBackOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { signInId } from '@/backend/models/signInId';
import type { Access } from '@/platform/device/access.types';
import { config } from '@/platform/device/config';
import { device } from '@/platform/device/device';
import { onFrontChange } from '@/platform/background/foreground';
import { notifications } from '@/platform/background/notifications';
import { permissions } from '@/platform/device/permissions';
import { storage } from '@/platform/kept/storage';
import { createTurns } from '@/turns';
import { readyChannels } from './channels';
import { drawsHere } from './pushDrawing';

/** Whom this phone was last registered for. */
const REGISTERED_FOR = 'velmora.push.registeredFor';
/** There while the push service still has to be told to forget this phone. */
export const UNREGISTER_PENDING = 'velmora.push.unregisterPending';

let registered: { token: string; userId: string; signIn: string } | null = null;
/** The sign-in that was ended last. It gets no more pushes, whatever still asks for them. */
let endedSignIn: string | null = null;
let stopWaiting: (() => void) | null = null;

const queue = createTurns();

let leaving = 0;
let stopAsking = () => {};
/** For a sign-out. A browser leaves its question for a permission open as long as the user likes: no use waiting. */
function queueLeave(work: () => Promise<void>): Promise<void> {
  leaving++;
  stopAsking();
  return queue(() => {
    leaving--;
    return work();
  });
}

/** The phone's address at the push service; null when it has none or may show no notifications. */
export async function deviceToken(mayAsk = true): Promise<string | null> {
  if (!device.isPhysical) return null;
  let access = await permissions.read('notifications');
  if (!access.granted && mayAsk && access.mayAsk && leaving === 0) {
    const stopped = new Promise<Access>((resolve) => (stopAsking = () => resolve(access)));
    access = await Promise.race([permissions.ask('notifications'), stopped]);
  }
  return access.granted ? notifications.pushToken() : null;
}

/** Somebody's sign-in on this phone. */
async function currentSignIn(): Promise<{ id: string; userId: string } | null> {
  const { data, error } = await supabase.auth.getSession();
  if (error) throw error;
  if (!data.session) return null;
  return { id: signInId(data.session.access_token), userId: data.session.user.id };
}

type Options = { token?: string; ask?: boolean };

/** Lets the backend push to this phone for as long as the user is signed in here. Answers the phone's token. */
export function registerThisPhone(userId: string, { token, ask: mayAsk }: Options = {}): Promise<string | null> {
  return queue(async () => {
    try {
      return await register(userId, () => token ?? deviceToken(mayAsk));
    } catch (error) {
      report(error, 'push.register');
      return null;
    }
  });
}

async function register(userId: string, findToken: () => Promise<string | null> | string): Promise<string | null> {
  const signIn = await currentSignIn();
  if (signIn?.userId !== userId || signIn.id === endedSignIn) return null;
  await readyChannels();
  const token = await findToken();
  if (!token) return null;
  if (registered?.token === token && registered.signIn === signIn.id) return token;
  registered = null;
  await tellBackend(token);
  registered = { token, userId, signIn: signIn.id };
  stopRetrying();
  await Promise.allSettled([storage.write(REGISTERED_FOR, userId), storage.remove(UNREGISTER_PENDING)]);
  return token;
}

/** An older backend knows fewer of the arguments. */
async function tellBackend(token: string) {
  const phone = { p_token: token, p_platform: 'android' };
  const build = { ...phone, p_app_variant: config.variant };
  for (const facts of [{ ...build, p_draws: drawsHere() }, build]) {
    try {
      return await ask(supabase.rpc('register_push_token', facts));
    } catch (error) {
      if (!(error instanceof BackendError) || error.code !== 'PGRST202') throw error;
    }
  }
  await ask(supabase.rpc('register_push_token', phone));
}

/** For a user who signs out: pushes for them no longer arrive here. */
export function forgetThisPhone(given: string | null = null): Promise<void> {
  const leaver = currentSignIn().catch(() => null); // fails when it can't be told offline
  return queueLeave(async () => {
    const signIn = await leaver; // asked for before the queue, at whose end somebody else may have signed in
    endedSignIn = signIn?.id ?? registered?.signIn ?? null;
    const token = registered?.token ?? given ?? (await deviceToken(false).catch(reported('push.forget.token')));
    registered = null;
    if (!token) return dropRecord();
    const forgot = (await forget(token)) || (await forget(token));
    const { clearRegistered, pending } = afterForget(forgot, !forgot && (await unregister()));
    if (clearRegistered) await dropRecord();
    if (pending) await oweUnregister();
  });
}

export const afterForget = (forgot: boolean, unregistered: boolean) => ({
  clearRegistered: forgot || unregistered,
  pending: !forgot && !unregistered,
});

/** Pays what an earlier sign-out left owing, if anything. */
export function retryPendingUnregister(): Promise<void> {
  return queue(async () => {
    if (!launchRetry(await storage.read(UNREGISTER_PENDING).catch(() => null))) return;
    if (!(await unregister())) return retryOnceOnline();
    stopRetrying();
    await storage.remove(UNREGISTER_PENDING).catch(() => {});
  });
}

export const launchRetry = (stored: string | null) => stored !== null;

/** For an account that is gone, or was signed out from elsewhere: the backend can't be asked in its name any more. */
export function abandonThisPhone(): Promise<void> {
  return queueLeave(async () => {
    const userId = registered?.userId ?? (await storage.read(REGISTERED_FOR).catch(() => null));
    registered = null;
    if (!userId) return;
    await dropRecord();
    if (!(await unregister())) await oweUnregister();
  });
}

/** Keeps the registration true to the phone's token and permission, until the returned function is called. */
export function watchPushToken(userId: string): () => void {
  const stopToken = notifications.onPushToken((token) => void registerThisPhone(userId, { token }));
  const stopFront = onFrontChange((inFront) => {
    if (inFront) void registerThisPhone(userId, { ask: false });
  });
  return () => {
    stopToken();
    stopFront();
  };
}

const succeeds = (work: Promise<unknown>, where: string): Promise<boolean> =>
  work.then(
    () => true,
    (error: unknown) => {
      report(error, where);
      return false;
    },
  );

const forget = (token: string) => succeeds(ask(supabase.rpc('forget_push_token', { p_token: token })), 'push.forget');

const unregister = () => succeeds(notifications.unregister(), 'push.unregister');

const dropRecord = () => storage.remove(REGISTERED_FOR).catch(() => {});

async function oweUnregister() {
  retryOnceOnline();
  await storage.write(UNREGISTER_PENDING, '1').catch(() => {});
}

function retryOnceOnline() {
  stopWaiting ??= onBackOnline(() => void retryPendingUnregister());
}

function stopRetrying() {
  stopWaiting?.();
  stopWaiting = null;
}
